import type { CityAdvice } from '@contract/calls/ai'
import type { PlanAuthor, PlanDetail } from '@contract/records/plan'
import type { OtherUser, Person } from '@contract/records/user'
import { ref } from 'vue'
import { api } from '@/utils/core/fun'

type Author = PlanAuthor & Partial<OtherUser>

/** What the plan pane shows beside the plan: its author, who edits it now, its diary, advice on its cities. */
export function useSurroundings(plan: () => PlanDetail, isMember: () => boolean) {
  /** Until his own record has come, the plan tells who wrote it. */
  const writerInfo = ref<Author>(plan().userInfo)
  const ingUser = ref<Person>()
  const planImg = ref<string[]>([])
  const travelNotesList = ref(0)
  const aiList = ref<CityAdvice[]>([])

  async function getWriterInfo() {
    const reply = await api.post('user/Info', 'getUserIndexInfo', { get_id: plan().user_id })
    if (reply.code === 1 && reply.data)
      writerInfo.value = reply.data
  }

  async function getIngUserInfo() {
    const reply = await api.post('plan/Edit', 'getNowEdit', { plan_id: plan().id })
    ingUser.value = reply.code === 1 && reply.data ? reply.data : undefined
  }

  async function getPlanImg() {
    const reply = await api.post('plan/Comment', 'getList', { page: 1, plan_id: plan().id })
    if (reply.code === 1)
      planImg.value = reply.data.flatMap(post => post.images)
  }

  async function getCommentCount() {
    const reply = await api.post('plan/Comment', 'getCommentCount', { plan_id: plan().id })
    if (reply.code === 1)
      travelNotesList.value = reply.data
  }

  async function getAi() {
    const reply = await api.post('ai/Suggest', 'getData', { plan_id: plan().id })
    if (reply.code === 1)
      aiList.value = reply.data
  }

  /** On every show. Members see the diary's pictures where others see the author. */
  function refresh() {
    void getCommentCount()
    if (!isMember())
      return void getWriterInfo()
    void getIngUserInfo()
    void getPlanImg()
  }

  return { writerInfo, ingUser, planImg, travelNotesList, aiList, getAi, refresh }
}
