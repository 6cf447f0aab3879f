/*
 * States who may use checklists, an author's own materials and those shared with a plan. His own
 * hang on a group and are for him alone; a shared one hangs on the plan, so any member may change
 * or remove it, whoever put it there.
 */
import { blankValue } from '@contract/records/plan'
import { keepChecklist } from '../../data/plans/goals'
import { addGroup, addMaterial, shareMaterial } from '../../data/plans/materials'
import { author, members, testRights } from '../../testing/rights/frame'
import { plan, thing } from '../../testing/rights/things'

/**
 * Sent by the rows that add or edit as well as stored by the things below.
 */
const item = { value: blankValue('text') }
const checklist = thing((db, { author }) => keepChecklist(db, author, '清单', []))
const group = thing((db, { author }) => addGroup(db, author, '素材'))
/**
 * Put into the group that the rows name, so that listing this group has something to show.
 */
const material = thing(async (db, { author }) => (await addMaterial(db, author, await group(), 'text', item))!)
const shared = thing(async (db, { author }) => shareMaterial(db, author, await plan(), 'text', item))

// The shared rows name both the plan and the material, because the right comes from the plan.
testRights({
  'plan/Goal removeData': { who: author, fields: { id: checklist } },

  'plan/material/Group getInfo': { who: author, fields: { id: group } },
  'plan/material/Group editName': { who: author, fields: { id: group, name: '我的' } },
  'plan/material/Group removeData': { who: author, fields: { id: group } },
  'plan/material/Oneself getList': { who: author, needs: [material], fields: { group_id: group } },
  'plan/material/Oneself addData': { who: author, fields: { group_id: group, components_type: 'text', components_json: item } },
  'plan/material/Oneself editData': { who: author, fields: { id: material, group_id: group, components_json: item } },
  'plan/material/Oneself removeData': { who: author, fields: { id: material } },

  'plan/material/Cache getList': { who: members, needs: [shared], fields: { plan_id: plan } },
  'plan/material/Cache addData': { who: members, fields: { plan_id: plan, components_type: 'text', components_json: item } },
  'plan/material/Cache editData': { who: members, fields: { plan_id: plan, id: shared, components_json: item } },
  'plan/material/Cache removeData': { who: members, fields: { plan_id: plan, id: shared } },
})
