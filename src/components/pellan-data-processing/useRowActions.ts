import type { Ref } from 'vue'
import { ref } from 'vue'
import { confirm } from '@/kit'
import { api } from '@/utils/core/fun'
import { toggleFollow } from '../../composables/toggleFollow'

interface MarkedPlan {
  id: number
  is_like: unknown
  like_number: number
  is_collect: unknown
  collect_number: number
}

/** The fields of a row that its actions work with. */
interface ActiveRow {
  userInfo: { id: number, is_follow: unknown }
  data: MarkedPlan
  plan_id: number
}

/** What the user can do with a row of a list, named by its place: follow its user, mark its plan, drop it from the log. */
export function useRowActions(rows: Ref<readonly unknown[]>, remove: (row: unknown) => void) {
  const likeIng = ref(false)
  const collectIng = ref(false)
  const rowAt = (index: number) => rows.value[index] as ActiveRow

  async function editFollow(index: number) {
    const { userInfo } = rowAt(index)
    userInfo.is_follow = await toggleFollow(userInfo) ?? userInfo.is_follow
  }

  /** Sets a mark of the row's plan or takes it back, one at a time of each kind. */
  async function mark(index: number, kind: 'like' | 'collect', busy: Ref<boolean>) {
    if (busy.value)
      return
    const { data: plan } = rowAt(index)
    const marked = plan[`is_${kind}`]
    busy.value = true
    const reply = await api.loginPost(kind === 'like' ? 'plan/Like' : 'plan/Collect', 'edit', { plan_id: plan.id, type: marked ? 0 : 1 })
    busy.value = false
    if (reply.code !== 1)
      return
    plan[`${kind}_number`] += marked ? -1 : 1
    plan[`is_${kind}`] = !marked
  }

  const like = (index: number) => mark(index, 'like', likeIng)
  const collect = (index: number) => mark(index, 'collect', collectIng)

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
