import { phoneModel, pushService, storage } from '@/kit'
import { api } from '@/utils/core/fun'

/** Tells the server, once a login, where this phone is reached with notices. */
export async function registerPhone() {
  if (storage.get('isUpUserSystem'))
    return
  const id = await pushService.clientId()
  if (!id.ok)
    return
  const { model, system } = phoneModel()
  const reply = await api.post('user/Common', 'upUserCid', { cid: id.value, group: `型号:${model} 系统:${system}` })
  if (reply.code === 1)
    storage.set('isUpUserSystem', true)
}
