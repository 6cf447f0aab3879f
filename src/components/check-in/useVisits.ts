import { useBusy } from '@/composables/useBusy'
import { tellChange } from '@/composables/useChanges'
import { useOwnId } from '@/composables/useOwnId'
import { useRecord } from '@/composables/useRecord'
import { confirm, toast } from '@/kit'
import { api } from '@/utils/core/fun'

/** When people were at a place and whether the reader was, and what he can do with what they say. */
export function useVisits(placeId: () => number | undefined) {
  const me = useOwnId()
  const { record: myComment, reload: loadOwn } = useRecord(() => api.ownPost('map.location.comment.Info', 'myLocationComment', { location_id: placeId()! }))
  const { record: timeTag, reload: loadTimes } = useRecord(() => api.post('map.location.comment.Info', 'getTimeTag', { location_id: placeId()! }))

  async function reloadVisits() {
    if (placeId())
      await Promise.all([loadOwn(), loadTimes()])
  }

  /** True once it is gone. */
  const [deleteComment] = useBusy(async ({ id }: { id: number }) => {
    if (!await confirm({ title: '是否删除该打卡记录', content: '' }))
      return false
    const reply = await api.loginPost('map.location.comment.Info', 'deleteComment', { id }, true)
    if (reply.code !== 1)
      return false
    toast(reply.msg)
    tellChange('visit')
    void reloadVisits()
    return true
  })

  return { me, myComment, timeTag, reloadVisits, deleteComment }
}
