/*
 * Sends both ways past the closed door, a password or following the author, through one runner. It
 * shows the message of the reply, if there is one, and calls opened on code 1 alone.
 */
import { useBusy } from '@/composables/useBusy'
import { useMarks } from '@/composables/useMarks'
import { usePassword } from '@/composables/usePassword'
import { toast } from '@/kit'
import { api } from '@/utils/core/fun'

/** The ways into a plan that is closed to its reader. */
export function useDoor(planId: number | string, opened: () => void) {
  const { password, keep } = usePassword(`plan ${planId}`)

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
    keep()
    return run(() => api.loginPost('plan/Pass', 'addPlan', { plan_id: planId, pass }))
  }

  const [followAuthor] = useMarks('follow')
  const follow = (id: number) => run(async () => {
    const done = await followAuthor({ id, is_follow: false })
    // Gives the follow the shape of a server reply: no result becomes code 0 without a message, so
    // nothing is shown and opened isn't called.
    return { code: done ? 1 : 0, msg: done?.msg }
  })

  return { password, asking, unlock, follow }
}
