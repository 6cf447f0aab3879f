import type { Ref } from 'vue'
import { useMarks } from '@/composables/useMarks'
import { confirm, toast } from '@/kit'
import { api } from '@/utils/core/fun'

/** The fields of a row that its actions work with. */
interface ActiveRow {
  userInfo: { id: number, is_follow: unknown }
  data: { id: number, is_like: unknown, is_collect: unknown }
  plan_id: number
}

/** What the user can do with a row of a list, named by its place: follow its user, mark its plan, drop it from the log. */
export function useRowActions(rows: Ref<readonly unknown[]>, remove: (row: unknown) => void) {
  const [follow] = useMarks('follow', '确认不再追踪？')
  const [likePlan, likeIng] = useMarks('likePlan')
  const [collectPlan, collectIng] = useMarks('collectPlan')
  const rowAt = (index: number) => rows.value[index] as ActiveRow

  async function editFollow(index: number) {
    const done = await follow(rowAt(index).userInfo)
    if (done)
      toast(done.msg)
  }

  const like = (index: number) => likePlan(rowAt(index).data)
  const collect = (index: number) => collectPlan(rowAt(index).data)

  async function del(index: number) {
    const row = rowAt(index)
    if (!await confirm('确定删除该条记录？'))
      return
    const reply = await api.loginPost('plan/View', 'removeLog', { plan_id: row.plan_id }, true)
    if (reply.code === 1)
      remove(row)
  }

  return { likeIng, collectIng, editFollow, like, collect, del }
}
