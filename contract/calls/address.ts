import type { AddressRecord } from '../records/shop'
import { z } from 'zod'
import { before, call, id, latitude, longitude, sendKey } from '../call'
import { mobilePattern } from '../mobile'

export interface AreaOption { label: string, value: string }

export interface AreaTree {
  provinceData: AreaOption[]
  /** For each province its cities, and for each of these its districts. */
  cityData: AreaOption[][]
  areaData: AreaOption[][][]
}

const none = z.literal('')

/** A new one comes whole; of a stored one, what isn't sent stays. */
export const wholeAddress = z.object({
  consignee: z.string().trim().min(1, '请填写收货人姓名').max(30, '收货人姓名过长'),
  phone: z.string().regex(mobilePattern, '手机号码不正确'),
  /** "<province>-<city>-<district>" */
  area_text: z.string().min(1, '请选择地区').max(100),
  address: z.string().trim().min(1, '请输入详细地址').max(200, '详细地址过长'),
  is_default: z.boolean(),
  latitude: latitude.or(none),
  longitude: longitude.or(none),
})

export const addressCalls = {
  'address.area': call({}).answers<AreaTree>(),
  'address.list': call({}).answers<AddressRecord[]>(),
  'address.info': call({ id }).answers<AddressRecord>(),
  /** Id 0 is a new one; a default takes the mark from the former one. */
  'address.edit': call({ id, ...wholeAddress.partial().shape, from: before(wholeAddress), key: sendKey }).answers<{ id: number }, 6>(),
  'address.del': call({ id }).answers<null>(),
}
