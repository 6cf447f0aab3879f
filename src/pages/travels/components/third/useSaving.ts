import type { Editor } from './editor'
import type { useOpening } from './useOpening'
import { isOpening, isSame } from '@contract/records/plan'
import { ref } from 'vue'
import { tellChange } from '@/composables/useChanges'
import { confirm, createQueue, toast } from '@/kit'
import { findBegun } from '@/store/planDrafts'
import { api, atHand, isLost, wholePlan } from '@/utils/core/fun'
import { notesOf } from './editor'
import { sendPlanFiles } from './usePlanFiles'
import { whenBothChanged } from './whenBothChanged'

/** Sends the plan to the server: its days and the fields that were changed here, and nothing else. */
export function useSaving(editor: Editor, { readNewest, keepRest }: {
  readNewest: ReturnType<typeof useOpening>['read']
  /** Leaves on the phone what is still unsaved, and nothing else. */
  keepRest?: () => unknown
}) {
  const { id, key, days, head, saved, sent: unanswered, version, changedHead, daysChanged, unsaved } = editor
  const isSave = ref(false)
  const inTurn = createQueue()

  /** Whether the server has the plan as it stands now. One request at a time: what changes meanwhile follows. */
  function send(): Promise<boolean> {
    return inTurn(async () => {
      isSave.value = unsaved.value
      try {
        return !unsaved.value || await request()
      }
      catch (error) {
        console.error('A plan wasn\'t saved:', error)
        toast('保存失败')
        return false
      }
      finally {
        isSave.value = false
      }
    })
  }

  function refuse({ code, msg }: { code: number, msg?: string }): false {
    // Whoever isn't signed in is on the way to the login page.
    if (code !== 401)
      toast(msg ?? '保存失败')
    return false
  }

  /** Whoever changes a trip in the evening reads it on the way, where there may be no line. */
  async function takeAlong() {
    const { days: list = [] } = saved.value
    const { value: current } = version
    const reply = await api.post('plan/Plan', 'getData', { plan_id: id.value, mini: 1 })
    if (reply.code === 1 && reply.data && reply.data.version === current)
      await atHand.keep(wholePlan(reply.data.id), { ...reply.data, plan_json: { list, map: {} } })
  }

  async function settle(): Promise<true> {
    void takeAlong()
    await keepRest?.()
    return true
  }

  async function request(isSettled = false): Promise<boolean> {
    const failure = await sendPlanFiles(editor)
    if (failure)
      return refuse(failure)
    const begun = !isSettled && unanswered.value.days.length && (id.value > 0 ? id.value : await findBegun(key.value))
    if (begun)
      return settleConflict(begun)
    const sent = { head: changedHead.value, days: daysChanged.value ? days.value : undefined }
    const before = unanswered.value
    const { value: from } = version
    // A phone may be without a line for days: the first and the last few are the likeliest to have arrived, and each is a whole plan.
    const likeliest = before.days.filter((_, i) => i !== 1 || before.days.length < 5)
    unanswered.value = { heads: [...before.heads, sent.head], days: [...likeliest, ...sent.days ? [sent.days] : []] }
    const reply = await api.loginPost('plan/Plan', 'editPlan', {
      model: { ...sent.head, id: id.value, version: from, ...sent.days && { plan_json: { list: sent.days, map: {} } } },
      key: key.value,
    })
    if (reply.code !== 1 && !isLost(reply))
      unanswered.value = before
    if (reply.code === 6)
      return settleConflict(reply.data)
    if (reply.code !== 1)
      return refuse(reply)
    unanswered.value = { heads: [], days: [] }
    editor.becomes(reply.data)
    saved.value = { head: { ...saved.value.head, ...sent.head }, days: sent.days ?? saved.value.days }
    // The plan may have been followed meanwhile, with this very save: counted twice, it would pass for the next one.
    version.value = (from ?? 0) + 1
    tellChange('plan')
    return settle()
  }

  /** Somebody else has written in the plan since it was loaded: both go on together, and neither is wiped without a word. */
  async function settleConflict(planId: number): Promise<boolean> {
    editor.becomes(planId)
    const newest = await readNewest()
    if (!newest)
      return false
    // What a new plan began with is this editing's own, whichever try has brought it.
    const isOwn = unanswered.value.days.length && newest.version === 1
    const merged = await whenBothChanged(() => [
      { base: saved.value.days ?? (isOwn ? newest.plan_json.list : undefined), unanswered: unanswered.value.days, baseNote: saved.value.head.note, sentNotes: notesOf(unanswered.value.heads) },
      { days: days.value, note: head.value.note },
      { days: newest.plan_json.list, note: newest.note, isOpen: newest.version !== version.value && newest.show_status !== 'self' },
    ])
    if (!merged)
      return false
    const isNewer = newest.version !== version.value
    // A slow line may still bring days that were sent, also after an earlier save of this editing: newer ones keep them out.
    const isComing = unanswered.value.days.some(days => !isSame(days, newest.plan_json.list))
    editor.goOnFrom(newest, merged)
    if (isComing)
      editor.edit(days => [...days])
    // It may have been closed since, or hold a friend's ticket: until he has said so again, it isn't opened.
    const { show_status } = head.value
    if (isNewer && isOpening(newest.show_status, show_status)) {
      editor.changeHead({ show_status: newest.show_status })
      if (await confirm({ content: '计划在别处修改过，其中可能有写着姓名的票根。仍要公开吗？', cancelText: '暂不公开', confirmText: '仍然公开' }))
        editor.changeHead({ show_status })
    }
    return unsaved.value ? request(true) : settle()
  }

  /** Says what a plan lacks before it can be saved. */
  function isComplete(): boolean {
    const lack = !days.value.length ? '请添加规划' : !head.value.name.trim() ? '计划标题不得为空' : ''
    if (lack)
      toast(lack)
    return !lack
  }

  return { isSave, send, isComplete }
}
