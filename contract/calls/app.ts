import { z } from 'zod'
import { call, id, text } from '../call'

/** The app's own configuration, kept whole on the phone between two starts. */
export interface AppConfig {
  /** Payment methods on offer, the preselected one first. */
  payment?: ('wechat' | 'alipay' | 'iospay' | 'wallet')[]
  /** Where maps get their tiles, and the datum these are drawn in; without it a map draws its own ground. */
  map_tiles?: { url: string, datum: 'GCJ-02' | 'WGS-84', attribution?: string }
}

export interface ShopTemplate {
  popup?: { content: { list: unknown[] } }[]
}

export const appCalls = {
  'common.init': call({}).answers<AppConfig>(),
  'common.template': call({ shop_id: id }).answers<ShopTemplate>(),
  /** 1 privacy policy, 2 service agreement, 3 closing an account, 4 the notice before closing it. */
  'common.richText': call({ id }).answers<{ title: string, content: string }>(),
  /** What the phone said when a sign-in with another account failed. */
  'common.debug': call({ info: z.record(z.string(), z.unknown()) }).answers<null>(),
  /** The path to put into a share card, for a page's path that comes URI-encoded. */
  'share/Path getSharePath': call({ path: text }).answers<string>(),
  'web/Info getVersion': call({}).answers<{ version_number: string, android_apk: string }>(),
}
