import type { Outcome } from '@/kit'
import { reactive, ref, watch } from 'vue'
import { useBusy } from '@/composables/useBusy'
import { accounts, back, pages, relaunch, storage, switchTab, toast, usePage } from '@/kit'
import { sendWaiting } from '@/store'
import { api, enterAccount, form, named, project, test, tools, wayBack } from '@/utils/core/fun'
import { isTakenOver } from '@/utils/core/fun/session'

type Way = 'phone' | 'account' | 'wechat' | 'apple'

type Answer = { code: 1, data: { token: string, user_id: number } } | { code: 0 | 401 | 488 }

/** The four ways into an account, one attempt at a time. */
export function useSignIn() {
  const typed = reactive({ mobile: '', code: '', account: '', password: '' })
  const agreed = ref(false)
  /** The agreement is asked for; agreeing repeats the last attempt. */
  const asking = ref(false)
  const { visible } = usePage()
  let lastWay: Way = 'phone'

  watch(typed, () => {
    typed.mobile = form.numberAccount(typed.mobile)
    typed.account = form.numberAccount(typed.account)
  })

  const faults: Partial<Record<Way, () => string | false>> = {
    phone: () => (!test.mobile(typed.mobile) && '请输入正确的手机号') || (!test.digits(typed.code) && '请输入正确的验证码'),
    account: () => (!test.mobile(typed.account) && '请输入正确的账号') || (!test.digits(typed.password) && '请输入正确的密码'),
  }

  const ways: Record<Way, () => Promise<Answer | undefined>> = {
    phone: () => api.post('user/Login', 'smsLogin', { mobile: typed.mobile, code: typed.code }, true),
    account: () => api.post('user/Login', 'accountLogin', { account: typed.account, password: typed.password }, true),
    async wechat() {
      const proof = await proven(accounts.wechat(), '请检查你的设备是否安装微信登录失败')
      return proof && api.post('user/Login', 'wxAppOauth', { code: proof.code })
    },
    async apple() {
      const user = await proven(accounts.apple(), '请稍后再试')
      return user && api.post('user/Login', 'appLogin', user)
    },
  }

  const [signIn, busy] = useBusy(async (way: Way) => {
    lastWay = way
    const fault = faults[way]?.()
    if (fault)
      return toast(fault)
    if (!agreed.value) {
      asking.value = true
      return
    }
    const reply = await ways[way]()
    if (reply?.code !== 1)
      return
    // Who reads the terms meanwhile goes on when he is back; who has left the page for good wants no account now.
    if (!visible.value)
      await new Promise(resolve => watch(visible, resolve, { once: true }))
    const asked = wayBack.take()
    const { token, user_id } = reply.data
    // What its writer has left open stands there yet; nobody else meets it.
    const isBack = pages().length > 1 && user_id === storage.get('keptFor') && !isTakenOver()
    enterAccount(token, user_id)
    void project.getUserInfo(true)
    void sendWaiting()
    if (isBack)
      await back()
    else if (!asked || !(await relaunch(asked) || await switchTab(asked)))
      await project.goHome()
  })

  function agree() {
    asking.value = false
    agreed.value = true
    return signIn(lastWay)
  }

  return { typed, agreed, asking, busy, signIn, agree }
}

/** What another account answers for the user; a failure is shown and reported, a change of mind isn't. */
async function proven<Proof>(request: Promise<Outcome<Proof>>, failure: string): Promise<Proof | undefined> {
  const proof = await request
  if (proof.ok)
    return proof.value
  if (proof.why !== 'cancelled') {
    void tools.msgbox(failure)
    void named('common.debug', { info: { why: proof.why, message: proof.message } })
  }
  return undefined
}
