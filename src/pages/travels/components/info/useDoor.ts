import { ref, watch } from 'vue'
import { storage, toast } from '@/kit'
import { api, form } from '@/utils/core/fun'

/** What a signed-out reader typed: the way to the login and back makes a new page. */
const typed = { planId: '' as number | string, password: '' }

/** The ways into a plan that is closed to its reader. */
export function useDoor(planId: number | string, opened: () => void) {
  const password = ref(typed.planId === planId ? typed.password : '')
  const asking = ref(false)
  Object.assign(typed, { planId: '', password: '' })
  watch(password, (text) => {
    password.value = form.numberRegular(text)
  })

  async function run(action: () => Promise<{ code: number, msg?: string }>) {
    if (asking.value)
      return
    asking.value = true
    const reply = await action()
    asking.value = false
    if (reply.msg)
      toast(reply.msg)
    if (reply.code === 1)
      opened()
  }

  function unlock() {
    const pass = password.value
    if (!pass)
      return toast('密码不得为空')
    if (!storage.get('token'))
      Object.assign(typed, { planId, password: pass })
    return run(() => api.loginPost('plan/Pass', 'addPlan', { plan_id: planId, pass }))
  }

  const follow = (to_user_id: number) => run(() => api.loginPost('friend/Follow', 'editFollow', { to_user_id, type: 1 }))

  return { password, asking, unlock, follow }
}
