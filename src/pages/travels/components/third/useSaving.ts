import type { Editor } from './editor'
import { ref } from 'vue'
import { tellChange } from '@/composables/useChanges'
import { choose, toast } from '@/kit'
import { api } from '@/utils/core/fun'

/** Sends the plan to the server: its days and the fields that were changed here, and nothing else. */
export function useSaving(editor: Editor, { loadNewest, settleDraft }: {
  /** Answers whether the plan came. */
  loadNewest: () => Promise<boolean>
  /** Leaves on the phone what is still unsaved, and hears which name the plan went by until then. */
  settleDraft?: (former: { id: number, key: string }) => unknown
}) {
  const { id, key, days, head, saved, version, changedHead, daysChanged, unsaved, changeHead } = editor
  const isSave = ref(false)
  let last: Promise<unknown> = Promise.resolve()

  /** Whether the server has the plan as it stands now. One request at a time: what changes meanwhile follows. */
  function send(): Promise<boolean> {
    const turn = last.then(async () => {
      isSave.value = unsaved.value
      const done = !unsaved.value || await request()
      isSave.value = false
      return done
    })
    last = turn
    return turn
  }

  async function request(): Promise<boolean> {
    const sent = { head: changedHead.value, days: daysChanged.value ? days.value : undefined }
    const name = { id: id.value, key: key.value }
    const reply = await api.loginPost('plan/Plan', 'editPlan', {
      model: { ...sent.head, id: id.value, ...sent.days && { plan_json: { list: sent.days, map: {} }, version: version.value } },
      key: key.value,
    })
    if (reply.code === 6)
      return settleConflict(reply.data)
    if (reply.code !== 1) {
      toast(reply.msg ?? '保存失败')
      return false
    }
    id.value = reply.data
    saved.value = { head: { ...saved.value.head, ...sent.head }, days: sent.days ?? saved.value.days }
    if (sent.days)
      version.value = (version.value ?? 0) + 1
    tellChange('plan')
    await settleDraft?.(name)
    return true
  }

  /** Another member has saved other days since these were loaded: neither is wiped without a word. */
  async function settleConflict(newer: number): Promise<boolean> {
    const choice = await choose({
      title: '计划已更新',
      content: '其他成员刚刚保存了这个计划。\n加载最新内容会放弃您未保存的天数修改，保留我的会覆盖对方的修改。',
      choices: ['加载最新', '保留我的'],
    })
    if (choice === 0) {
      const mine = changedHead.value
      if (await loadNewest()) {
        changeHead(mine)
        await settleDraft?.({ id: id.value, key: key.value })
      }
      return false
    }
    if (choice !== 1)
      return false
    version.value = newer
    return request()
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
