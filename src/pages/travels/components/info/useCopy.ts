/*
 * Asks the server for a copy of the plan and answers each refusal with the step that can lift it:
 * a visit to the original, following its writer, or paying. After a follow the copy starts over
 * under the same name; after a payment it goes on in a retry loop of its own. Success tells the
 * app that plans have changed and lets the reader choose which page of the new plan to open.
 */
import type { PlanDetail } from '@contract/records/plan'
import { useBusy } from '@/composables/useBusy'
import { tellChange } from '@/composables/useChanges'
import { useMarks } from '@/composables/useMarks'
import { choose, confirm, loading, push, relaunch, toast } from '@/kit'
import { api } from '@/utils/core/fun'
import { buyCopy } from './buyCopy'

const FORBIDDEN = 3
const FOLLOW_FIRST = 4
const PAY_FIRST = 5

/** Makes the plan the reader's own, under a name of his. On the way to a new plan the copy is where the app goes on. */
export function useCopy(plan: () => PlanDetail, isGuide: boolean) {
  const [follow] = useMarks('follow')

  async function request(name: string) {
    const done = loading()
    const reply = await api.loginPost('plan/Plan', 'copyPlan', { plan_id: plan().id, name })
    done()
    return reply
  }

  async function copy(name: string): Promise<void> {
    const { id, writer_plan_id, writer_user_id } = plan()
    const reply = await request(name)
    if (reply.code === 1)
      return goOn(reply.data)
    if (reply.code === FORBIDDEN)
      return toast('原始作禁止复制')
    if (reply.code !== FOLLOW_FIRST && reply.code !== PAY_FIRST)
      return reply.msg ? toast(reply.msg) : undefined

    // A writer_plan_id other than the plan's own id marks a copy: plan 8 with writer_plan_id 5
    // sends the reader to plan 5, and neither following nor paying is offered here.
    if (writer_plan_id !== id) {
      if (await confirm({ content: '请前往原作者处复制', cancelText: '取消复制', confirmText: '前往原作' }))
        await push(`/pages/travels/info?id=${writer_plan_id}`)
    }
    else if (reply.code === PAY_FIRST) {
      return await buyCopy(id) ? copyPaid(name) : undefined
    }
    else if (await confirm({ content: '追踪作者后才可复制', cancelText: '取消复制', confirmText: '复制计划' })) {
      const followed = await follow({ id: writer_user_id, is_follow: false })
      // Calls the bare copy, not the wrapped one that is returned, so the second try belongs to
      // the same busy run.
      return followed && copy(name)
    }
  }

  /** Who has paid gets his copy, also when it takes another try. */
  async function copyPaid(name: string): Promise<void> {
    const reply = await request(name)
    if (reply.code === 1)
      return goOn(reply.data)
    if (await confirm({ content: '支付成功，但复制没有完成。您的购买已保留，可随时免费复制', cancelText: '稍后再说', confirmText: '重试' }))
      return copyPaid(name)
  }

  async function goOn(id: number) {
    tellChange('plan')
    const open = isGuide ? relaunch : push
    const choice = await choose({ content: '复制成功请选择操作', choices: ['编辑计划', '查看计划'] })
    if (choice === 0)
      await open(`/pages/travels/third?id=${id}`)
    else if (choice === 1)
      await open(`/pages/travels/info?new=1&id=${id}`)
  }

  return useBusy(copy)[0]
}
