import { backOrReplace, onShow, push, storage } from '@/kit'

declare module '@/kit/storage/keys' {
  interface Stored {
    /** What the user wants of the planner, until the server has it. */
    aiContent: string
    /** Words that made no plan, on their way back to the sheet in which they were written. */
    aiReturned: { content: string, isNote: boolean }
  }
}

/** Hands a wish, or a text to be read, to the planner's page. */
export function askPlanner(content: string, type?: 'text') {
  storage.set('aiContent', content)
  return push('/pages/travels/ai/foundPlan', type ? { type } : {})
}

/** There was no plan in it: its writer finds his words where he wrote them. */
export function returnWords(content: string, isNote: boolean) {
  storage.set('aiReturned', { content, isNote })
  return backOrReplace('/pages/travels/createGuidance')
}

export function onReturned(isNote: boolean, take: (content: string) => void) {
  onShow(() => {
    const returned = storage.get('aiReturned')
    if (!returned || returned.isNote !== isNote)
      return
    storage.remove('aiReturned')
    take(returned.content)
  })
}

/** The wish of the guided form, one line for each thing that was filled in. */
export function composeWish({ destination, people, days, preference }: { destination: string, people: string, days: string, preference?: string }): string {
  const lines = [`目的地: ${destination}`, people && `人数: ${people}`, days && `天数: ${days}`, preference && `要有 ${preference}`]
  return lines.filter(Boolean).map(line => `${line}\n`).join('')
}
