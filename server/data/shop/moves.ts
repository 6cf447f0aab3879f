import type { DeliveryType } from '@contract/records/shop'

/** Once an order is paid, each of its lines goes its own way. */
export type LineState = 'toShip' | 'toReceive' | 'done' | 'refunded'
export type OrderState = 'unpaid' | 'cancelled' | 'expired' | LineState
export type AfterSaleState = 'applied' | 'agreed' | 'awaited' | 'sentBack' | 'refunded' | 'refused' | 'cancelled'

export type Who = 'buyer' | 'merchant' | 'clock'

interface Move<State> {
  from: readonly State[]
  to: State
  by: readonly Who[]
  /** What goes back to where it came from. */
  returns?: readonly ('stock' | 'coupon' | 'money')[]
}

const orderMoves = {
  /** Its lines begin their ways, as `firstState` has it. */
  pay: { from: ['unpaid'], to: 'toShip', by: ['buyer'] },
  cancel: { from: ['unpaid'], to: 'cancelled', by: ['buyer'], returns: ['stock', 'coupon'] },
  expire: { from: ['unpaid'], to: 'expired', by: ['clock'], returns: ['stock', 'coupon'] },
} satisfies Record<string, Move<OrderState>>

const lineMoves = {
  ship: { from: ['toShip'], to: 'toReceive', by: ['merchant'] },
  /** It was another order's number. */
  takeBack: { from: ['toReceive'], to: 'toShip', by: ['merchant'] },
  receive: { from: ['toReceive'], to: 'done', by: ['buyer', 'clock'] },
  /** The buyer has fetched the last piece. */
  handOver: { from: ['toReceive'], to: 'done', by: ['merchant'] },
  /** The last piece was refunded. */
  refund: { from: ['toShip', 'toReceive', 'done'], to: 'refunded', by: ['merchant'] },
} satisfies Record<string, Move<LineState>>

const afterSaleMoves = {
  agree: { from: ['applied'], to: 'agreed', by: ['merchant'] },
  /** Agreed as well, for goods that the buyer has. */
  await: { from: ['applied'], to: 'awaited', by: ['merchant'] },
  refuse: { from: ['applied', 'awaited', 'sentBack'], to: 'refused', by: ['merchant'] },
  cancel: { from: ['applied', 'awaited'], to: 'cancelled', by: ['buyer'] },
  sendBack: { from: ['awaited'], to: 'sentBack', by: ['buyer'] },
  refund: { from: ['agreed', 'awaited', 'sentBack'], to: 'refunded', by: ['merchant'], returns: ['money', 'stock', 'coupon'] },
} satisfies Record<string, Move<AfterSaleState>>

/** All that can happen in the shop: from where to where, by whom, and what it gives back. */
export const moves = { order: orderMoves, line: lineMoves, afterSale: afterSaleMoves }

type Kind = keyof typeof moves
export type MoveOf<K extends Kind> = keyof typeof moves[K]

export function mayMove<K extends Kind>(kind: K, state: string, move: MoveOf<K>, who: Who): boolean {
  const { from, by } = moves[kind][move] as Move<string>
  return from.includes(state) && by.includes(who)
}

/** Where a line stands once it is paid: codes are there at once, and what delivers itself has arrived. */
export const firstState: Record<DeliveryType, LineState> = { express: 'toShip', store: 'toShip', selfetch: 'toReceive', autosend: 'done' }

const byProgress = ['toShip', 'toReceive', 'done'] as const

/** That of the least advanced line which isn't refunded. */
export const stateOfPaid = (lines: { state: LineState }[]): LineState => byProgress.find(state => lines.some(line => line.state === state)) ?? 'refunded'

export const openAfterSales: readonly AfterSaleState[] = ['applied', 'agreed', 'awaited', 'sentBack']
/** Those in which the merchant has the next word. */
export const awaitingMerchant: readonly AfterSaleState[] = ['applied', 'agreed', 'sentBack']

/** Whether the buyer has the goods of a line, or they are on their way to him. */
export function hasGoods(delivery: DeliveryType, state: LineState): boolean {
  if (delivery === 'autosend')
    return false
  return state === 'done' || (state === 'toReceive' && delivery !== 'selfetch')
}

const DAY = 86_400_000
/** How long after the receipt something can be given back, and when what was shipped counts as received. */
const RETURN_TIME = 7 * DAY
export const RECEIVE_TIME = 10 * DAY
/** How long an order waits for its money. */
export const PAY_TIME = 30 * 60_000

export function canReturn(line: { state: LineState, receivedAt: Date | null }, now = Date.now()) {
  return line.state !== 'refunded' && (!line.receivedAt || now - line.receivedAt.getTime() < RETURN_TIME)
}

interface OrderView { state: OrderState, delivery: DeliveryType, lines: LineView[] }
interface LineView { state: LineState, receivedAt: Date | null, afterSale?: { state: AfterSaleState } }

const isOpen = ({ afterSale }: LineView) => afterSale !== undefined && openAfterSales.includes(afterSale.state)

/** What the buyer can do with an order now. */
export function orderButtons({ state, delivery, lines }: OrderView) {
  const isShown = ['toReceive', 'done'].includes(state) || lines.some(line => state === 'toShip' && hasGoods(delivery, line.state))
  return [
    ...mayMove('order', state, 'cancel', 'buyer') ? ['cancel' as const] : [],
    ...canHide({ state, lines }) ? ['delete' as const] : [],
    ...isShown ? ['express' as const] : [],
    ...mayMove('order', state, 'pay', 'buyer') ? ['pay' as const] : [],
  ]
}

/** Only what has come to its end leaves the buyer's lists. */
export function canHide({ state, lines }: Pick<OrderView, 'state' | 'lines'>) {
  return ['cancelled', 'expired', 'done', 'refunded'].includes(state) && !lines.some(isOpen)
}

/** What the buyer can do with a line of a paid order now. */
export function lineButtons(delivery: DeliveryType, line: LineView) {
  const { state, afterSale } = line
  return [
    ...afterSale ? ['aftersale_info' as const] : [],
    ...!isOpen(line) && canReturn(line) ? [afterSale ? 're_aftersale' as const : 'aftersale' as const] : [],
    ...state === 'done' || state === 'refunded' ? ['buy_again' as const] : [],
    ...delivery !== 'selfetch' && !isOpen(line) && mayMove('line', state, 'receive', 'buyer') ? ['get' as const] : [],
  ]
}
