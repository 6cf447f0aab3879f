import type { Question } from './state'
import { coverPages } from '../pages/covers'
import { ensureLayer } from './layer'
import { DECLINED, nextId, shown } from './state'

export function ask({ until, ...question }: Omit<Question, 'id' | 'answer'> & { until?: Promise<unknown> }): Promise<number> {
  ensureLayer()
  return new Promise((resolve) => {
    const id = nextId()
    const uncoverPages = coverPages(() => answer(-1))
    function answer(choice: number) {
      uncoverPages()
      shown.questions = shown.questions.filter(other => other.id !== id)
      resolve(choice)
    }
    shown.questions.push({ ...question, id, answer })
    void until?.finally(() => answer(-1))
  })
}

export interface ConfirmOptions {
  title?: string
  content: string
  confirmText?: string
  cancelText?: string
  danger?: boolean
}

export const confirm = async (options: string | ConfirmOptions): Promise<boolean> => await decide(options) ?? false

/** Where a no does something, too: nothing is answered when the user went back instead. */
export async function decide(options: string | ConfirmOptions): Promise<boolean | undefined> {
  const { title = '提示', content, confirmText = '确定', cancelText = '取消', danger } = typeof options === 'string' ? { content: options } : options
  const answer = await ask({ look: 'message', title, content, choices: [confirmText], cancelText, danger: danger ? [confirmText] : [] })
  return answer === DECLINED ? false : answer === 0 || undefined
}

/** Offers several ways on; a number below 0 when the user took none. */
export function choose({ title = '提示', ...question }: { title?: string, content: string, choices: string[], /** Those that lose something. */ danger?: string[], /** Leaves everything as it is. */ cancelText?: string, /** Settles the matter without an answer. */ until?: Promise<unknown> }): Promise<number> {
  return ask({ look: 'message', title, ...question })
}

export async function alert(options: string | Omit<ConfirmOptions, 'cancelText'>): Promise<void> {
  const { title = '提示', content, confirmText = '我知道了' } = typeof options === 'string' ? { content: options } : options
  await ask({ look: 'message', title, content, choices: [confirmText] })
}

/** The number of the tapped item, -1 when the user tapped none. */
export function actionSheet(items: readonly string[], { title, danger }: { title?: string, danger?: readonly string[] } = {}): Promise<number> {
  return ask({ look: 'menu', title, choices: items, cancelText: '取消', danger })
}
