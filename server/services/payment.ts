import type { CopyOrder } from '@contract/calls/plan/orders'
import type { Settings } from '../settings'
import { randomUUID } from 'node:crypto'

interface Order {
  id: number
  /** Copies of plans and the shop's orders are counted apart. */
  kind: 'copy' | 'shop'
  /** In yuan. */
  price: number
  /** By which of its apps the buyer pays, where there are several. */
  payType?: string
}

type PayParameters = Omit<CopyOrder, 'order_id' | 'price'>

interface PaymentProvider {
  /** What the phone needs to pay an order. Asked again, it is still one payment. */
  open: (order: Order) => Promise<PayParameters>
  /** Whether the money has come, as the provider says; `receipt` came back with the phone. */
  hasPaid: (order: Order, receipt?: string) => Promise<boolean>
  /** Gives some of the yuan back to where they came from, once for each `reference`. */
  payBack: (order: Order, yuan: number, reference: string) => Promise<boolean>
}

const receiptOf = ({ id, kind, payType }: Order) => ['local', kind, id, payType].filter(Boolean).join('-')

/** Goes with the phone's stand-in, whose word counts on this machine alone. */
const standIn: PaymentProvider = {
  open: async order => ({
    appid: 'local',
    partnerid: 'local',
    prepayid: receiptOf(order),
    package: 'Sign=WXPay',
    noncestr: randomUUID(),
    timestamp: String(Math.floor(Date.now() / 1000)),
    sign: '',
  }),
  hasPaid: async (order, receipt) => receipt === receiptOf(order),
  payBack: async () => true,
}

/** Who takes the money; nobody where others reach the server and no real provider is plugged in here. */
export function paymentProvider({ local }: Pick<Settings, 'local'>): PaymentProvider | undefined {
  return local ? standIn : undefined
}
