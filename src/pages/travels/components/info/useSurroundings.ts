import type { PlanAuthor, PlanDetail } from '@contract/records/plan'
import type { OtherUser } from '@contract/records/user'
import { computed, ref } from 'vue'
import { useRecord } from '@/composables/useRecord'
import { api } from '@/utils/core/fun'

type Author = PlanAuthor & Partial<OtherUser>

/** What the plan pane shows beside the plan: its author, who edits it now, its diary, advice on its cities. */
export function useSurroundings(plan: () => PlanDetail, isMember: () => boolean) {
  /** Until his own record has come, the plan tells who wrote it. */
  const writerInfo = ref<Author>(plan().userInfo)
  const { reload: getWriterInfo } = useRecord(() => api.post('user/Info', 'getUserIndexInfo', { get_id: plan().user_id }), (author) => {
    writerInfo.value = author || writerInfo.value
  })
  const { record: ingUser, reload: getIngUserInfo } = useRecord(() => api.post('plan/Edit', 'getNowEdit', { plan_id: plan().id }))
  const { record: diary, reload: getPlanImg } = useRecord(() => api.post('plan/Comment', 'getList', { page: 1, plan_id: plan().id }))
  const planImg = computed(() => diary.value?.flatMap(post => post.images) ?? [])
  const { record: travelNotesList, reload: getCommentCount } = useRecord(() => api.post('plan/Comment', 'getCommentCount', { plan_id: plan().id }))
  const { record: aiList, reload: getAi } = useRecord(() => api.post('ai/Suggest', 'getData', { plan_id: plan().id }))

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
