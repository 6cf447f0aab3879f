import { ref, watch } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { useMarks } from '@/composables/useMarks'
import { storage, toast } from '@/kit'
import { api, form } from '@/utils/core/fun'

/** What a signed-out reader typed: the way to the login and back makes a new page. */
const typed = { planId: '' as number | string, password: '' }

/** The ways into a plan that is closed to its reader. */
export function useDoor(planId: number | string, opened: () => void) {
  const password = ref(typed.planId === planId ? typed.password : '')
  Object.assign(typed, { planId: '', password: '' })
  watch(password, (text) => {
    password.value = form.numberRegular(text)
  })

  const [run, asking] = useBusy(async (action: () => Promise<{ code: number, msg?: string }>) => {
    const reply = await action()
    if (reply.msg)
      toast(reply.msg)
    if (reply.code === 1)
      opened()
  })

  function unlock() {
    const pass = password.value
    if (!pass)
      return toast('密码不得为空')
    if (!storage.get('token'))
      Object.assign(typed, { planId, password: pass })
    return run(() => api.loginPost('plan/Pass', 'addPlan', { plan_id: planId, pass }))
  }

  const [followAuthor] = useMarks('follow')
  const follow = (id: number) => run(async () => {
    const done = await followAuthor({ id, is_follow: false })
    return { code: done ? 1 : 0, msg: done?.msg }
  })

  return { password, asking, unlock, follow }
}
