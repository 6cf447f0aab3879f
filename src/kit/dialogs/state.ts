import type { VNode } from 'vue'
import { reactive } from 'vue'

export type NoticeIcon = 'none' | 'success' | 'error' | 'loading'

export interface Notice {
  text: string
  icon: NoticeIcon
}

export interface Question {
  id: number
  look: 'message' | 'menu'
  title?: string
  content?: string
  /** Drawn under the title of a menu. */
  head?: () => VNode
  choices: readonly string[]
  /** Choices that can't be undone: they stand in red. */
  danger?: readonly string[]
  /** Without it the question can't be declined, only read. */
  cancelText?: string
  /** Takes the number of the choice, -1 for none. */
  answer: (choice: number) => void
}

/** The answer to a message whose button of `cancelText` was tapped. */
export const DECLINED = -2

/** What the layer draws at this moment. */
export const shown = reactive({
  toast: undefined as Notice | undefined,
  loadings: [] as { id: number, text: string, mask: boolean }[],
  questions: [] as Question[],
})

/** Nothing on the pages is to be touched at this moment. */
export const isMasked = () => shown.loadings.some(loading => loading.mask)

let lastId = 0
export const nextId = () => ++lastId
