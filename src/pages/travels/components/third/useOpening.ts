import type { PlanDetail, PlanRecord } from '@contract/records/plan'
import type { Editor } from './editor'
import type { useDraft } from './useDraft'
import { blankPlan, newDays, readPlan } from '@contract/records/plan'
import { ref, shallowRef } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { useLost } from '@/composables/useLost'
import { alert, storage, toast, usePage } from '@/kit'
import { draftsOf } from '@/store/planDrafts'
import { api, isLost, ownId, time } from '@/utils/core/fun'

/** Only an open plan can be edited: what couldn't be loaded is never saved over what the server has. */
type View = 'loading' | 'open' | 'lost'

/** What an editor changes of a plan. */
function editable(stored: PlanDetail) {
  const { id, name, image, note, plan_json, show_status, pass, copy_group, copy_price, price, plan_type, start_time, comment_show_auth, get_group, day, version } = readPlan(stored)
  return { id, name, image, note, plan_json, show_status, pass, copy_group, copy_price, price, plan_type, start_time, comment_show_auth, get_group, day, version }
}

/** Brings a plan into the editor: a stored one by its id, or a new one as the page before has begun it. */
export function useOpening(editor: Editor, draft?: Pick<ReturnType<typeof useDraft>, 'restore'>) {
  const page = usePage()
  const view = ref<View>('loading')
  /** What an earlier visit has left of it is there, too. */
  const ready = ref(false)
  const [reload] = useBusy(openStored)
  const lost = useLost(reload)
  /** As the server had it last; a new plan has none. */
  const stored = shallowRef<PlanDetail>()

  /** The plan as the server has it now. Whoever may not edit it is told so, and goes back. */
  async function read() {
    const reply = await api.loginPost('plan/Plan', 'getData', { plan_id: editor.id.value })
    lost.value = isLost(reply) && view.value !== 'open'
    if (reply.code === 1 && reply.data?.user_in_plan) {
      stored.value = reply.data
      return editable(reply.data)
    }
    if (lost.value)
      view.value = 'lost'
    else if (isLost(reply))
      toast(reply.msg || '网络异常，请稍后再试')
    else
      await sendAway(reply)
  }

  let isTelling = false
  async function sendAway({ code, data, msg }: { code: number, data?: unknown, msg?: string }) {
    // Whoever isn't signed in is on the way to the login page. A save can find out while he is being told.
    if (code === 401 || isTelling)
      return
    isTelling = true
    const isHidden = code === 3 || (code === 1 && data)
    await alert(isHidden && view.value === 'open' ? '您已不是该计划的成员，不能再编辑' : code === 1 && data ? '您没有编辑该计划的权限' : msg || '内容不存在')
    isTelling = false
    // Nobody is asked to save what can't be saved. The phone keeps it, should he come back.
    view.value = 'loading'
    void page.leave()
  }

  /** What is being changed in a form, or on a page above, stays as it was lent. */
  const isLent = () => !page.visible.value || page.masks.size > 0

  /**
   * Takes over what somebody has saved: the plan's head, and what people write together where nothing of it was changed here;
   * the rest comes together when it is saved. Answers false when it has to be tried again.
   */
  async function follow(mini: 0 | 1 = 1): Promise<boolean> {
    const known = editor.saved.value
    const reply = isLent() ? undefined : await api.post('plan/Plan', 'getData', { plan_id: editor.id.value, mini })
    // What was saved from here meanwhile isn't in this answer.
    if (!reply || isLost(reply) || editor.saved.value !== known || isLent())
      return false
    if (reply.code !== 1 || !reply.data?.user_in_plan) {
      void sendAway(reply)
      return true
    }
    const plan = editable(reply.data)
    const isBehind = !editor.isWritten.value && plan.version !== editor.version.value
    if (isBehind && !mini)
      editor.follow(plan)
    else
      editor.followHead(plan)
    return !isBehind || !mini || follow(0)
  }

  /** A plan that the server has, and what an earlier visit left unsaved of it. */
  async function openStored() {
    view.value = 'loading'
    const plan = await read()
    if (!plan)
      return
    editor.open(plan)
    // Whoever comes from the plan goes on with the day that it showed; a trip under way begins with today.
    editor.shownId.value = String(page.query.day || (stored.value!.is_ing && editor.days.value.find(time.isToday)?.temp_id) || '')
    view.value = 'open'
    // He may have signed in for it.
    await knowUser()
    await draft?.restore(stored.value!.updatetime)
    ready.value = true
  }

  /** Whose session has ended finds what he has left, too. */
  async function knowUser() {
    editor.user.value = storage.get('keptFor') || await ownId() || 0
  }

  async function openNew(query: Record<string, any>) {
    if (!query.key && !query.model)
      return void page.leave('/pages/travels/first')
    const model: PlanRecord = { ...blankPlan(), ...query.model }
    await knowUser()
    const begun = query.key && await draftsOf(editor.user.value).findPlan(query.key)
    if (begun)
      return void page.leave(`/pages/travels/third?id=${begun}`)
    editor.key.value = query.key ?? editor.key.value
    // A reload, or the way through the login, goes on with this very plan.
    await page.setAddress({ key: editor.key.value, model })
    const { list } = readPlan(model).plan_json
    editor.open({ ...model, id: -1, plan_json: { list: list.length ? list : newDays(model.day, model.start_time), map: {} } })
    await draft?.restore()
    view.value = 'open'
    ready.value = true
  }

  async function open(query: Record<string, any>) {
    editor.id.value = Number(query.id) > 0 ? Number(query.id) : -1
    return editor.id.value > 0 ? reload() : openNew(query)
  }

  return { view, ready, stored, open, read, follow, isLent, reload }
}
