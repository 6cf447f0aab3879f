import type { Reply } from '@contract/call'

interface Page<Row> { data: Row[], last_page: number }

/** Loads for `usePagedList` where the server tells its last page: nothing is asked beyond it. */
export function toLastPage<Answer, Row>(ask: (page: number) => Promise<Reply<Answer>>, pageIn: (answer: Answer) => Page<Row>) {
  let last = 1
  return async (page: number): Promise<Reply<Row[]>> => {
    if (page > 1 && page > last)
      return { code: 1, msg: '', data: [] }
    const reply = await ask(page)
    if (reply.code !== 1)
      return reply
    const { data, last_page } = pageIn(reply.data)
    last = last_page
    return { ...reply, data }
  }
}
