import type { AppConfig, commonCalls } from '@contract/calls/common'
import type { Handlers } from './handler'
import { ok, refuse } from './handler'
import { richTexts } from './richTexts'

export const commonHandlers: Handlers<typeof commonCalls> = {
  'common.init': ({ settings: { mapTiles: url, mapDatum: datum, mapCredit: attribution, serviceArticle, serviceContact } }) => ok<AppConfig>({
    payment: ['wallet', 'wechat', 'alipay'],
    map_tiles: url ? { url, datum, attribution } : undefined,
    service_article: serviceArticle,
    service_contact: serviceContact || undefined,
  }),

  'common.template': () => refuse('暂无模板'),

  'common.richText': (_, { id }) => {
    const text = richTexts[id]
    return text ? ok(text) : refuse('内容不存在')
  },

  'common.debug': (_, { info }) => {
    console.warn('A sign-in with another account failed:', JSON.stringify(info).slice(0, 300))
    return ok(null)
  },
}
