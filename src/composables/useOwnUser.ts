import type { OwnUser } from '@contract/records/user'
import { shallowRef, watch } from 'vue'
import { lineReturns, onShow, storage } from '@/kit'
import { project } from '@/utils/core/fun'

/** The own user's record as this phone knows it, asked for anew whenever the page shows or the line returns. */
export function useOwnUser() {
  const user = shallowRef<OwnUser | undefined>(storage.get('userInfo') || undefined)
  async function renew() {
    user.value = await project.getUserInfo(true) ?? user.value
  }
  onShow(renew)
  watch(lineReturns, renew)
  return { user, renew }
}
