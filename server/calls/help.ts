import type { helpCalls } from '@contract/calls/help'
import type { Handlers } from './handler'
import { helpGroups } from '@contract/calls/help'
import { listArticles, readArticle } from '../data/books'
import { ok, refuse } from './handler'

export const helpHandlers: Handlers<typeof helpCalls> = {
  'help/Index getList': async ({ db }, { group, ...query }) => ok(await listArticles(db, group, query)),
  'help/Index getInfo': async ({ db }, { id }) => {
    const article = await readArticle(db, id)
    // Booklets of cities stand in the same table.
    const group = helpGroups.find(name => name === article?.book)
    return article && group ? ok({ ...article, group }) : refuse('文章不存在')
  },
}
