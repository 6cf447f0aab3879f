import { useBusy } from '@/composables/useBusy'
import { useCountdown } from '@/composables/useCountdown'
import { confirm, toast } from '@/kit'
import { api, test } from '@/utils/core/fun'

const unknownNumber = '当前帐号未注册，是否立即注册。如您有使用小程序，请绑定后再登录APP'

/** Sends the one-time code, at most once a minute. */
export function useCode() {
  const { seconds, countDown } = useCountdown()

  /** A failed look-up says nothing about the number; only an answer without data means a new one. */
  const [mayReceive] = useBusy(async (mobile: string): Promise<boolean> => {
    const reply = await api.post('user/Login', 'checkMobile', { mobile }, true)
    return reply.code === 1 && (!!reply.data || confirm({ content: unknownNumber, confirmText: '立即注册' }))
  })

  async function sendCode(mobile: string) {
    if (seconds.value > 0)
      return toast('验证码已发送')
    if (!test.mobile(mobile))
      return toast('请输入正确的手机号')
    if (!await mayReceive(mobile))
      return
    countDown()
    const reply = await api.post('user/Login', 'sendLoginCode', { mobile }, true)
    // The answer may tell the code itself: it stays until that is typed.
    if (reply.code === 1)
      toast(reply.msg, 'none', 6000)
  }

  return { seconds, sendCode }
}
