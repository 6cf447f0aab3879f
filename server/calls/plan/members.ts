/*
 * Answers the calls by which people enter, leave and list a plan's company, and by which an author
 * sorts plans into collections. Where a right on the plan is needed, onPlan takes that right, the
 * reply for whoever lacks it and the work itself. The calls that go by an invitation have no plan
 * number to check, so they read the invitation first and take the plan from it. The data functions
 * answer with a falsy value when they decline, and the handlers turn that into a refusal.
 */
import type { planGroupCalls, planMemberCalls } from '@contract/calls/plan/members'
import type { Handlers } from '../handler'
import { areFriends } from '../../data/people/friends'
import { leavePlan, removeMember } from '../../data/plans/departures'
import { filePlan, listGroups, removeGroup, saveGroup } from '../../data/plans/groups'
import { addMember, invite, listLeavers, listMembers, readInvite } from '../../data/plans/members'
import { allowed, isAuthor, isMember, isOpenTo } from '../../data/plans/rights'
import { dateText } from '../../data/timeText'
import { onPlan } from '../guards'
import { guessing } from '../guessing'
import { ok, ownRows, refuse, signedIn } from '../handler'

const outsider = refuse('您不是该计划的成员')
const expired = refuse('邀请已失效')
const unwelcome = refuse('无法加入该计划')

export const planMemberHandlers: Handlers<typeof planMemberCalls> = {
  'plan/Friend userIsInPlan': onPlan(isMember, ok(false), () => ok(true)),

  'plan/Friend getPlanUserList': signedIn(onPlan(isOpenTo, ok([]), async ({ db, me }, { plan_id, search, with_left }) => {
    const members = await listMembers(db, plan_id, me.id, search)
    // The right isOpenTo also admits readers who are no members, so those who have left are added
    // only if the asker stands in the list just read.
    return ok(with_left && members.some(({ user_id }) => user_id === me.id) ? [...members, ...await listLeavers(db, plan_id)] : members)
  })),

  'plan/Friend addFriend': signedIn(onPlan(isMember, outsider, async ({ db, me }, { plan_id, add_user_id }) => {
    if (!await areFriends(db, me.id, add_user_id))
      return refuse('只能邀请好友')
    // Friendship with the inviter isn't enough: addMember still declines whom the plan's author
    // has blocked, for example.
    return await addMember(db, plan_id, add_user_id, me.id) ? ok(true, '添加成功') : unwelcome
  })),

  'plan/Friend removeUser': signedIn(onPlan(isAuthor, refuse('只有作者可以移除成员'), async ({ db }, { plan_id, add_user_id }) =>
    await removeMember(db, plan_id, add_user_id) ? ok(true, '移除成功') : refuse('该用户不能移除'))),

  'Plan/plan outPlan': signedIn(async ({ db, me }, { plan_id }) =>
    await leavePlan(db, plan_id, me.id) ? ok(true, '已退出计划') : refuse('作者不能退出自己的计划')),

  'plan/Friend addShareLog': signedIn(onPlan(isMember, outsider, async ({ db }, { plan_id, share_group, pass = '' }) => {
    if (share_group === 'pass' && !pass)
      return refuse('请填写密码')
    // A password sent along with another share group is dropped, so it is not stored where nobody
    // will be asked for it.
    return ok(await invite(db, plan_id, share_group, share_group === 'pass' ? pass : ''))
  })),

  'plan/Friend getShareInfo': async ({ db }, { id }) => {
    const found = await readInvite(db, id)
    if (!found)
      return expired
    const { planId, shareGroup, endsAt, name, image } = found
    // The password stays out of this reply, which needs no sign-in; share_group tells the page to
    // ask for one.
    return ok({ plan_id: planId, share_group: shareGroup, end_time_text: dateText(endsAt), name, image })
  },

  'plan/Friend addPlan': signedIn(guessing(({ me }, { id }) => [[`pass of invitation ${id} by ${me.id}`, 10, 600]], async ({ db, me }, { id, pass = '' }) => {
    const found = await readInvite(db, id)
    if (!found)
      return expired
    // Whoever is in the plan already gets through with a wrong password. The membership is looked
    // up last, so a right password costs no query.
    if (found.shareGroup === 'pass' && found.pass !== pass && !await allowed(db, found.planId, isMember(me.id)))
      return refuse('密码错误')
    return await addMember(db, found.planId, me.id) ? ok(found.planId, '加入成功') : unwelcome
  })),
}

export const planGroupHandlers: Handlers<typeof planGroupCalls> = {
  'plan/Group getList': ownRows(({ db, me }, { page }) => listGroups(db, me.id, page)),
  'plan/Group editData': signedIn(async ({ db, me }, { model }) => {
    const id = await saveGroup(db, me.id, model)
    return id ? ok(id, '保存成功') : refuse('合集不存在')
  }),
  'plan/Group removeData': signedIn(async ({ db, me }, { id }) => await removeGroup(db, me.id, id) ? ok(true, '删除成功') : refuse('合集不存在')),
  'plan/Group editPlanGroup': signedIn(onPlan(isAuthor, refuse('只能整理自己的计划'), async ({ db, me }, { plan_id, group_id }) =>
    await filePlan(db, me.id, plan_id, group_id) ? ok(true, '添加成功') : refuse('合集不存在'))),
}
