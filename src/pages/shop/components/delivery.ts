import type { OrderPreview } from '@contract/calls/order'
import type { AddressRecord, DeliveryType, PickupPoint } from '@contract/records/shop'
import dayjs from 'dayjs'

/** How an order reaches its buyer. */
export interface Delivery {
  type: DeliveryType
  store?: PickupPoint
  /** Where the buyer is, once he has told. */
  lat?: number
  lng?: number
  /** When he comes, or the merchant does. */
  day: string
  time: string
  /** As he has typed it: until then, the one of the address. */
  phone?: string
  isAgreed: boolean
}

/** The shop's day may have begun while it is still the day before here. */
export function dayTitle({ value, title }: OrderPreview['checkTime']['day'][number]): string {
  return value === dayjs().add(1, 'day').format('YYYY-MM-DD') ? '明天' : title
}

export const isVisited = (type: DeliveryType) => type === 'selfetch' || type === 'store'

export const phoneOf = ({ phone }: Delivery, address: AddressRecord | null) => phone ?? address?.phone ?? ''

/** What still has to be said, in words; empty when nothing is missing. */
export function lacking(delivery: Delivery, address: AddressRecord | null, isMobile: (value: string) => boolean): string {
  const { type, store, day, isAgreed } = delivery
  if ((type === 'express' || type === 'store') && !address)
    return '请选择收货地址'
  if (type === 'selfetch' && !store)
    return '请选择自提点'
  if (isVisited(type) && !day)
    return type === 'store' ? '请选择配送时间' : '请选择到店时间'
  if (isVisited(type) && !isMobile(phoneOf(delivery, address)))
    return '请填写正确的预留电话'
  return type === 'selfetch' && !isAgreed ? '请先同意到店自提服务协议' : ''
}
