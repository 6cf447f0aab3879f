import type { Outcome } from '../outcome'
import { standIn } from '../dialogs/standIn'

export type PayProviderName = 'wechat' | 'alipay' | 'apple'

export interface PayOrder {
  /** In yuan, for the user to see. */
  price?: number | string
  /** What the provider needs from the server to take the money. */
  parameters?: Record<string, unknown>
}

export type PayProvider = (order: PayOrder) => Promise<Outcome<void>>

const names: Record<PayProviderName, string> = { wechat: '微信支付', alipay: '支付宝支付', apple: 'Apple 支付' }

const real: Partial<Record<PayProviderName, PayProvider>> = {}

/** Done means that the provider says so; whether the money has come is the server's to check. */
export function pay(provider: PayProviderName, order: PayOrder): Promise<Outcome<void>> {
  const price = order.price === undefined ? '' : ` ¥${order.price}`
  return real[provider]?.(order) ?? standIn({ title: names[provider] + price, agree: '确认支付', refuse: '支付失败' })
}

/** Puts a real provider in place of the local one. */
export function plugPayment(name: PayProviderName, provider: PayProvider) {
  real[name] = provider
}
