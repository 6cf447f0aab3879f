import type { MallOrder } from '@contract/records/shop'
import { useAction } from '@/composables/useAction'
import { tellChange } from '@/composables/useChanges'
import { push } from '@/kit'
import { named } from '@/utils/core/fun'
import { openParcel } from './openParcel'

type Ordered = Pick<MallOrder, 'id' | 'express_type' | 'item'>

/** What the buttons of an order do, wherever it is shown; `removed` follows when it has left the lists. */
export function useOrderActions(removed: (order: Ordered) => unknown) {
  const [cancel] = useAction((order: Ordered) => named('order.cancel', { id: order.id }), { ask: '确定要取消该订单吗？', done: (_, { id }) => tellChange('order', { id }) })
  const [remove] = useAction((order: Ordered) => named('order.remove', { id: order.id }), {
    ask: { content: '确定要删除该订单吗？', confirmText: '删除', danger: true },
    done: (_, order) => removed(order),
  })

  return {
    cancel,
    delete: remove,
    pay: ({ id }: Ordered) => push('/pages/order/payment/method', { orderId: id }),
    /** A single line can't have come in several parcels. */
    express: ({ id, express_type, item: [line, ...others] }: Ordered) =>
      line && !others.length ? openParcel(id, { id: line.id, express_type }) : push('/pages/order/express/express-list', { id }),
    /** The shop has no bargains for groups. */
    groupon: () => {},
  }
}
