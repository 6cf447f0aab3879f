/*
 * Handles a user's own materials and their groups, and the materials shared within a plan. Both
 * kinds use the same data functions and differ in the owner passed along: userId for one's own,
 * planId for shared ones. Shared calls check membership first. The small helpers turn results into
 * answers, so that both kinds report additions, edits and clashes alike.
 */
import type { planMaterialCalls } from '@contract/calls/plan/material'
import type { Database } from '../../data/database'
import type { Handlers } from '../handler'
import { addGroup, addMaterial, changeMaterial, hasMaterial, listGroups, listMaterials, listShared, readGroup, removeGroup, removeMaterial, renameGroup, shareMaterial } from '../../data/plans/materials'
import { isMember } from '../../data/plans/rights'
import { onPlan } from '../guards'
import { ok, ownRows, refuse, signedIn } from '../handler'

const NAME_LENGTH = 8

const noGroup = refuse('分类不存在')
const gone = refuse('素材不存在')
/**
 * Nothing saved means the material wasn't found. A newer version means the edit clashed with
 * another, and code 6 hands over the stored state to settle it from; otherwise the edit went in.
 */
function changed(saved: Awaited<ReturnType<typeof changeMaterial>>) {
  return !saved ? gone : saved.newer ? { code: 6 as const, msg: '素材已在别处修改过', data: saved.newer } : ok(true, '修改成功')
}
/** Where an answer was lost and it was deleted since, what he has of it on his phone stays there. */
async function added(db: Database, owner: Parameters<typeof hasMaterial>[1], id: number) {
  // A repeated key can lead to the id of a material that was deleted in between, so an id alone
  // doesn't prove it is there.
  return await hasMaterial(db, owner, id) ? ok(id, '添加成功') : refuse('这项素材已被删除。修改后可以重新添加')
}
const outsider = refuse('您不是该计划的成员')

/** What is wrong with a group's name; nothing when it will do. */
function faultOf(name: string): string | undefined {
  // Callers pass the name trimmed, so one made of spaces counts as empty.
  if (!name)
    return '请输入名称'
  // Eight is still accepted. length counts UTF-16 units, so '湖边' is 2, but many emoji take 2 each.
  return name.length > NAME_LENGTH ? `名称最多${NAME_LENGTH}个字` : undefined
}

/**
 * Somebody outside the plan gets an empty shared list but a refusal on writing. Since the plan is
 * the owner, a member may change or remove what another has shared.
 */
export const planMaterialHandlers: Handlers<typeof planMaterialCalls> = {
  'plan/material/Group getList': ownRows(({ db, me }, query) => listGroups(db, me.id, query)),

  'plan/material/Group addData': signedIn(async ({ db, me }, { name }) => {
    const fault = faultOf(name.trim())
    return fault ? refuse(fault) : ok(await addGroup(db, me.id, name.trim()), '创建成功')
  }),

  'plan/material/Group getInfo': signedIn(async ({ db, me }, { id }) => {
    const group = await readGroup(db, me.id, id)
    return group ? ok(group) : noGroup
  }),

  'plan/material/Group editName': signedIn(async ({ db, me }, { id, name }) => {
    // The name is checked before the group is looked up, so a bad name is reported even for a
    // group that doesn't exist.
    const fault = faultOf(name.trim())
    if (fault)
      return refuse(fault)
    return await renameGroup(db, me.id, id, name.trim()) ? ok(true, '修改成功') : noGroup
  }),

  'plan/material/Group removeData': signedIn(async ({ db, me }, { id }) =>
    await removeGroup(db, me.id, id) ? ok(true, '删除成功') : noGroup),

  'plan/material/Oneself getList': ownRows(({ db, me }, { group_id, page, components_type: type }) => listMaterials(db, me.id, group_id, { page, type })),

  'plan/material/Oneself addData': signedIn(async ({ db, me }, { group_id, components_type, components_json, key }) => {
    // A group_id of 0 means no group and is passed as null. When no id comes back, the answer is
    // that the group doesn't exist.
    const id = await addMaterial(db, me.id, group_id || null, components_type, components_json, key)
    return id ? added(db, { userId: me.id }, id) : noGroup
  }),

  'plan/material/Oneself editData': signedIn(async ({ db, me }, { id, components_json, from, key }) =>
    changed(await changeMaterial(db, me.id, { userId: me.id }, id, components_json, { from, key }))),

  'plan/material/Oneself removeData': signedIn(async ({ db, me }, { id }) =>
    await removeMaterial(db, { userId: me.id }, id) ? ok(true, '删除成功') : gone),

  'plan/material/Cache getList': signedIn(onPlan(isMember, ok([]), async ({ db, me }, { plan_id, page, components_type: type }) =>
    ok(await listShared(db, me.id, plan_id, { page, type })))),

  'plan/material/Cache addData': signedIn(onPlan(isMember, outsider, async ({ db, me }, { plan_id, components_type, components_json, key }) =>
    added(db, { planId: plan_id }, await shareMaterial(db, me.id, plan_id, components_type, components_json, key)))),

  'plan/material/Cache editData': signedIn(onPlan(isMember, outsider, async ({ db, me }, { plan_id, id, components_json, from, key }) =>
    changed(await changeMaterial(db, me.id, { planId: plan_id }, id, components_json, { from, key })))),

  'plan/material/Cache removeData': signedIn(onPlan(isMember, outsider, async ({ db }, { plan_id, id }) =>
    await removeMaterial(db, { planId: plan_id }, id) ? ok(true, '删除成功') : gone)),
}
