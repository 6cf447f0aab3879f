import type { PayType } from '@contract/records/shop'
import { computed, ref } from 'vue'
import { system } from '@/kit'
import { store } from '@/store'

export const payNames: Record<PayType, string> = { wechat: '微信支付', alipay: '支付宝支付', iospay: 'ApplePay', wallet: '余额支付' }

const inOrder = Object.keys(payNames) as PayType[]

/** The ways to pay that this phone offers, and the chosen one: at first the one that the app names first, unless the balance is known to be too small. */
export function usePayMethods(isShort = () => false) {
  const named = computed(() => (store.state.vendel.config.payment ?? []).filter(key => key !== 'iospay' || system.platform === 'ios'))
  const methods = computed(() => inOrder.filter(key => named.value.includes(key)))
  const tapped = ref<PayType>()
  const payType = computed({ get: () => tapped.value ?? named.value.find(key => key !== 'wallet' || !isShort()) ?? named.value[0], set: (key) => { tapped.value = key } })
  return { methods, payType }
}
