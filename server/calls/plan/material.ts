import type { planMaterialCalls } from '@contract/calls/plan/material'
import type { Handlers } from '../handler'
import { addGroup, addMaterial, listGroups } from '../../data/plans/materials'
import { ok, refuse, signedIn } from '../handler'

const NAME_LENGTH = 8

export const planMaterialHandlers: Handlers<typeof planMaterialCalls> = {
  'plan/material/Group getList': async ({ db, me }, query) => ok(me ? await listGroups(db, me.id, query) : []),

  'plan/material/Group addData': signedIn(async ({ db, me }, { name }) => {
    const wanted = name.trim()
    if (!wanted)
      return refuse('请输入名称')
    if (wanted.length > NAME_LENGTH)
      return refuse(`名称最多${NAME_LENGTH}个字`)
    return ok(await addGroup(db, me.id, wanted), '创建成功')
  }),

  'plan/material/Oneself addData': signedIn(async ({ db, me }, { group_id, components_type, components_json }) => {
    const id = await addMaterial(db, me.id, group_id || null, components_type, components_json)
    return id ? ok(id, '添加成功') : refuse('分类不存在')
  }),
}
