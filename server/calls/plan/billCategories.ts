/*
 * Serves the categories a bill can be filed under: a common list and an icon list that anyone may
 * read, and a signed-in user's own categories, which are read, added and removed under his id.
 */
import type { planBillCategoryCalls } from '@contract/calls/plan/billCategories'
import type { Handlers } from '../handler'
import { commonCategories } from '@contract/billCategories'
import { categoryIcons } from '@contract/icons'
import { addCategory, listCategories, removeCategory } from '../../data/plans/billCategories'
import { ok, refuse, signedIn } from '../handler'

/**
 * The wider type lets includes below take whatever text the caller sent.
 */
const icons: readonly string[] = categoryIcons

export const planBillCategoryHandlers: Handlers<typeof planBillCategoryCalls> = {
  'plan/bill/Temp getSysTemp': () => ok(commonCategories),
  'plan/bill/Temp getUserUp': signedIn(async ({ db, me }) => ok(await listCategories(db, me.id))),
  'plan/bill/Temp getIconList': () => ok(icons.map(icon_code => ({ icon_code }))),
  'plan/bill/Temp upTemp': signedIn(async ({ db, me }, { icon, name }) => {
    // An icon outside the offered list is turned down before anything is stored.
    if (!icons.includes(icon))
      return refuse('请选择图标')
    const id = await addCategory(db, me.id, { icon, name })
    // A falsy id means nothing was added because the category exists already.
    return id ? ok(id, '保存成功') : refuse('该分类已存在')
  }),
  'plan/bill/Temp removeTemp': signedIn(async ({ db, me }, { id }) =>
    await removeCategory(db, me.id, id) ? ok(true, '移除成功') : refuse('该分类不存在')),
}
