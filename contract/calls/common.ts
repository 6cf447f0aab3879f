import { z } from 'zod'
import { call, id } from '../call'

/** The app's own configuration, kept whole on the phone between two starts. */
export interface AppConfig {
  /** Payment methods on offer, the preselected one first. */
  payment?: ('wechat' | 'alipay' | 'iospay' | 'wallet')[]
  /** Accounts of others that open one's own here. */
  accounts?: ('wechat' | 'apple')[]
  /** Where others find this site, for whoever calls it by a name that leads nowhere from elsewhere. */
  site?: string
  /** Where maps get their tiles, and the datum these are drawn in; without it a map draws its own ground. */
  map_tiles?: { url: string, datum: 'GCJ-02' | 'WGS-84', attribution?: string }
  /** Address of the article that tells how to reach the people behind the app. */
  service_article?: string
  /** A language model answers what is on no record here. */
  has_model?: boolean
  /** Somebody confirms real names. */
  has_real_name?: boolean
  /** The WeChat account that helps users, where there is one. */
  service_contact?: string
}

export interface ShopTemplate {
  popup?: { content: { list: unknown[] } }[]
}

export const commonCalls = {
  'common.init': call({}).answers<AppConfig>(),
  'common.template': call({ shop_id: id }).answers<ShopTemplate>(),
  /** 1 privacy policy, 2 service agreement, 3 closing an account, 4 the notice before closing it, 5 how to reach the people behind the app, 6 the rules for fetching goods. */
  'common.richText': call({ id }).answers<{ title: string, content: string }>(),
  /** What the phone said when a sign-in with another account failed. */
  'common.debug': call({ info: z.record(z.string(), z.unknown()) }).answers<null>(),
}
