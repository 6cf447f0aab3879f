/** Answers that are kept at a time; the oldest go first. */
const MOST = 2000

/** Asks an equal question only once while its answer holds, or is on its way. No answer (undefined) is not remembered. */
export function remembering<Answer>(holds: number) {
  const known = new Map<string, { answer: Promise<Answer | undefined>, until: number }>()

  return (question: string, ask: () => Promise<Answer | undefined>): Promise<Answer | undefined> => {
    const before = known.get(question)
    if (before && Date.now() < before.until)
      return before.answer
    const entry = { answer: ask(), until: Date.now() + holds }
    known.delete(question)
    known.set(question, entry)
    if (known.size > MOST)
      known.delete(known.keys().next().value!)
    entry.answer.then((answer) => {
      if (answer === undefined && known.get(question) === entry)
        known.delete(question)
    })
    return entry.answer
  }
}
