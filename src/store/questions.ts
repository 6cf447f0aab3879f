import type { Stored } from '@/kit'
import { createStorage, topPage } from '@/kit'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** What the pickers that are open will answer: one may lie above another. */
    questions: Question[]
  }
}

export interface Question {
  /** The page that asked, and which of its forms. */
  route: string
  of: string
  /** The entry that it writes on. */
  draft?: unknown
  /** Where the answer is picked, and under which key it comes. */
  path: string
  key: keyof Stored
  about: unknown[]
}

/** Of this window alone, as its pages are. */
const visit = createStorage(() => sessionStorage)
export const questions = () => visit.get('questions') || []
export const keepQuestions = (open: Question[]) => visit.set('questions', open)

/** Whether its writer is picking something for this entry, be it that the phone has closed its form meanwhile. */
export const isPickedFor = (draft: string) => questions().some(question => question.draft === draft) && questions().some(({ path }) => path === topPage.value?.route)
