import { ref, watch } from 'vue'
import { lineReturns, onShow, usePage } from '@/kit'
import { project } from '@/utils/core/fun'

/** How many notices are unread. They are counted whenever the page shows or the line returns, and the message tab's dot follows. */
export function useNotices() {
  const { visible } = usePage()
  const notices = ref(0)
  async function count() {
    notices.value = (await project.getNewMsg()).notices
  }
  onShow(count)
  watch(lineReturns, () => visible.value && count())
  return { notices, count }
}
