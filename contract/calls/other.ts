import { call, page } from '../call'

export const otherCalls = {
  /** What many ask, with plain answers. */
  'other.faqList': call({ page }).answers<{ data: { title: string, content: string }[], last_page: number }>(),
}
