/** Where answers of services outside are kept while they hold. */
export interface AnswerStore {
  /** Nothing (undefined) when there is none, or none that holds. */
  recall: (question: string) => Promise<unknown>
  keep: (question: string, answer: unknown, until: Date) => Promise<void>
}

/** Answers kept at a time; the oldest go first. */
const MOST = 1000

/** For as long as the process lives. */
function inMemory(): AnswerStore {
  const known = new Map<string, { answer: unknown, until: Date }>()
  return {
    async recall(question) {
      const found = known.get(question)
      return found && found.until.getTime() > Date.now() ? found.answer : undefined
    },
    async keep(question, answer, until) {
      known.delete(question)
      known.set(question, { answer, until })
      if (known.size > MOST)
        known.delete(known.keys().next().value!)
    },
  }
}

let store = inMemory()

export const answerStore = () => store

/** A lasting store, which all processes share, takes the place of this one's own memory. */
export function keepAnswersIn(other: AnswerStore) {
  store = other
}
