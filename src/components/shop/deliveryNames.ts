/*
 * Labels per delivery type; a type without one fails to compile.
 */
import type { DeliveryType } from '@contract/records/shop'

export const deliveryNames: Record<DeliveryType, string> = { express: '物流快递', selfetch: '到店/自提', store: '商家配送', autosend: '自动发货' }
