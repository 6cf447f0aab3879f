import type { Reply } from '@contract/call'
import { deepCopy } from '@contract/records/plan'
import { watch } from 'vue'
import { newKey } from '@/utils/core/fun/newKey'
import { useForm } from './useForm'

interface Said {
  content: string
  images: string[]
  /** The users named in it. */
  link_user?: number[]
}

/** What is being written about one thing: a text for the thing itself, and one for each comment that is answered. */
export function useCommentDrafts<Draft extends Said>(name: string, blank: () => Draft, earlier?: string[]) {
  type Begun = Draft & { key: string }
  const fresh = (): Begun => ({ ...blank(), key: newKey() })
  const { value, change, offer, reached, sendApart } = useForm(name, { earlier, blank: (): Record<string, Begun> => ({}) })
  const empty = fresh()
  const draftOf = (to = 0) => value.value[to] ?? empty

  // Whoever empties his field begins another comment: the first one may have arrived, though no answer came.
  const emptied = () => Object.keys(value.value).filter(to => !value.value[to]!.content && !value.value[to]!.images.length)
  watch(() => emptied().join(), () => reached(Object.fromEntries(emptied().map(to => [to, Object.assign(draftOf(Number(to)), { key: newKey() })]))))

  /** What was written since it was sent stays. */
  function takeOut(said: Begun) {
    for (const [to, now] of Object.entries(value.value).filter(([, { key }]) => key === said.key)) {
      const next = fresh()
      const rest = {
        content: now.content.startsWith(said.content) ? now.content.slice(said.content.length) : now.content,
        images: now.images.filter(image => !said.images.includes(image)),
        ...now.link_user && { link_user: now.link_user.filter(user => !said.link_user?.includes(user)) },
      }
      reached({ [to]: next })
      // The same one: a picture may be on its way into it.
      change({ [to]: Object.assign(now, next, rest) })
    }
  }

  return {
    draftOf,
    /** Whoever taps beside the field finds his words again. */
    begin: (to = 0, first: Partial<Begun> = {}) => offer({ [to]: { ...fresh(), ...deepCopy(first) } }),
    /** Sends what is written to one. */
    say: <Answer>(to: number | undefined, call: (words: Omit<Begun, 'key'>, key: string) => Promise<Reply<Answer>>) => sendApart(async () => {
      const said = deepCopy(draftOf(to))
      const { key, ...words } = said
      const reply = await call(words, key)
      if (reply.code === 1)
        takeOut(said)
      return reply
    }),
  }
}
