import type { AppConfig, commonCalls } from '@contract/calls/common'
import type { Handlers } from './handler'
import { mayTry } from '../data/access/attempts'
import { hasModel } from '../planner/model/ask'
import { paymentProvider } from '../services/payment'
import { ok, refuse } from './handler'
import { CONTACT, richTexts } from './richTexts'

export const commonHandlers: Handlers<typeof commonCalls> = {
  'common.init': ({ settings: { local, mapTiles: url, mapDatum: datum, mapCredit: attribution, serviceArticle, serviceContact, ...settings } }) => ok<AppConfig>({
    // What a provider is there for; the balance always pays.
    payment: paymentProvider({ local }) ? ['wallet', 'wechat', 'alipay', 'iospay'] : ['wallet'],
    map_tiles: url ? { url, datum, attribution } : undefined,
    service_article: serviceArticle,
    service_contact: serviceContact || undefined,
    has_model: hasModel(settings) || undefined,
    has_real_name: Boolean(settings.realNameUrl) || undefined,
  }),

  'common.template': () => refuse('暂无模板'),

  'common.richText': ({ settings: { serviceContact } }, { id }) => {
    const text = richTexts[id]
    if (!text)
      return refuse('内容不存在')
    return ok(id === CONTACT && serviceContact ? { ...text, content: `${text.content}<h3>客服微信</h3><p>${serviceContact}</p>` } : text)
  },

  'common.debug': async ({ db, address }, { info }) => {
    // Anybody can send it.
    if (await mayTry(db, `debug from ${address}`, 10, 3600))
      console.warn('A sign-in with another account failed:', JSON.stringify(info).slice(0, 300))
    return ok(null)
  },
}
