import type { Stored } from '@/kit'
import { createStorage } from '@/kit'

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
  /** Under which the answer comes. */
  key: keyof Stored
  about: unknown[]
}

/** Of this window alone, as its pages are. */
const visit = createStorage(() => sessionStorage)
export const questions = () => visit.get('questions') || []
export const keepQuestions = (open: Question[]) => visit.set('questions', open)
