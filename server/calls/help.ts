/*
 * Lists and reads the help articles by group. No handler looks at `me`, so signed-out readers get
 * the same answers.
 */
import type { helpCalls } from '@contract/calls/help'
import type { Handlers } from './handler'
import { helpGroups } from '@contract/calls/help'
import { listArticles, readArticle } from '../data/books'
import { ok, refuse } from './handler'

/**
 * The Record type asks for a title for each help group: one added to the contract doesn't compile
 * until it is named here.
 */
const sections: Record<typeof helpGroups[number], string> = { system: '认识Lumatra', plan: '使用计划', plan_edit: '编辑计划' }

export const helpHandlers: Handlers<typeof helpCalls> = {
  'help/Index getList': async ({ db }, { group, ...query }) => ok(await listArticles(db, group, query)),
  'help/Index getInfo': async ({ db }, { id }) => {
    // A missing article and one from another book both leave `group` undefined, so they get the
    // same refusal.
    const article = await readArticle(db, id)
    // Booklets of cities stand in the same table.
    const group = helpGroups.find(name => name === article?.book)
    return article && group ? ok({ ...article, group }) : refuse('文章不存在')
  },
  'help/Problem getListAll': async ({ db }) => ok(await Promise.all(helpGroups.map(async group => ({ name: sections[group], problem: await listArticles(db, group, {}) })))),
  'help/Problem getInfo': async ({ db }, { id }) => {
    const article = await readArticle(db, id)
    // Gives the name and the page to open, such as /pages/tools/help/info?id=5 for id 5, without
    // the article's text.
    return article ? ok({ id, name: article.name, gzh_url: `/pages/tools/help/info?id=${id}` }) : refuse('文章不存在')
  },
}
