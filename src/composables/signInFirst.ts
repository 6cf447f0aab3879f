import { onLoad, storage } from '@/kit'
import { api } from '@/utils/core/fun'

/** For pages on which somebody writes: what is typed before a login would be lost on the way there. */
export function signInFirst(load: Parameters<typeof onLoad>[0] = () => {}) {
  onLoad(async query => (storage.get('token') || await api.loginSysGo()) && load(query))
}
