import type { OwnUser } from '@contract/records/user'
import { shallowRef, watch } from 'vue'
import { lineReturns, onShow, storage, usePage } from '@/kit'
import { project, whenSignedIn } from '@/utils/core/fun'

/** The own user's record as this phone knows it, asked for anew whenever the page shows or the line returns; nobody's for a stranger. */
export function useOwnUser() {
  const { visible } = usePage()
  const known = () => storage.get('userInfo') || undefined
  const user = shallowRef<OwnUser | undefined>(known())
  async function renew() {
    user.value = known()
    user.value = await whenSignedIn(() => project.getUserInfo(true)) ?? known()
  }
  onShow(renew)
  watch(lineReturns, () => visible.value && renew())
  return { user, renew }
}
