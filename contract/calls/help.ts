import type { Article, ArticleEntry } from '../records/article'
import { z } from 'zod'
import { call, id, page, search } from '../call'

/**
 * `as const` keeps the three names literal, so that `z.enum` also types `group` as one of them; as
 * a plain array they would widen to `string`.
 */
export const helpGroups = ['system', 'plan', 'plan_edit'] as const

export interface HelpSection { name: string, problem: ArticleEntry[] }

export const helpCalls = {
  'help/Index getList': call({ page, search, group: z.enum(helpGroups) }).answers<ArticleEntry[]>(),
  'help/Index getInfo': call({ id }).answers<Article & { group: string }>(),
  'help/Problem getListAll': call({}).answers<HelpSection[]>(),
  /** A question, with the address of the article that answers it. */
  'help/Problem getInfo': call({ id }).answers<ArticleEntry & { gzh_url: string }>(),
}
