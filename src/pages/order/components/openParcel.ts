import type { DeliveryType } from '@contract/records/shop'
import { push } from '@/kit'

/** Where a parcel of an order is, or how else its goods come; it has the id of its first line. */
export function openParcel(id: number | string, { id: line, express_type }: { id: number, express_type: DeliveryType }) {
  return express_type === 'express'
    ? push('/pages/order/express/express-detail', { id, parcelId: line })
    : push('/pages/order/express/distribution-detail', { expressType: express_type, orderId: id, orderItemId: line })
}
