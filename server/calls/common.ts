/*
 * Tells the app what this server is set up to do and hands out its fixed texts. What is offered at
 * the start follows from the settings, so a service that isn't configured is left out. Two texts
 * are completed for the reader: the one on closing an account gets his open sums from the
 * database, the contact text the configured contact.
 */
import type { AppConfig, commonCalls } from '@contract/calls/common'
import type { Database } from '../data/database'
import type { Handlers } from './handler'
import { addressesOf } from '../addresses'
import { mayTry } from '../data/access/attempts'
import { listOpenSums } from '../data/plans/openSums'
import { escaped } from '../planner/describePlace'
import { hasModel } from '../planner/model/ask'
import { accountProviders } from '../services/identity'
import { paymentProvider } from '../services/payment'
import { ok, refuse } from './handler'
import { CLOSING, CONTACT, richTexts } from './richTexts'

/** What somebody who closes his account would leave open with others, plan by plan. */
async function openSums(db: Database, me: number): Promise<string> {
  const lines = (await listOpenSums(db, me)).map(({ name, sums }) => {
    // Negative sums are what he has to pay, positive ones what he is to get, and each side is
    // added up by itself. Sums of -1250 and 400 cents give "待付12.5元，待收4元"; a side of 0 is dropped
    // from the line.
    const total = (sign: 1 | -1) => sums.reduce((sum, { cents }) => sum + Math.max(0, sign * cents), 0) / 100
    return `<li>${escaped(name)}：${[total(-1) && `待付${total(-1)}元`, total(1) && `待收${total(1)}元`].filter(Boolean).join('，')}</li>`
  })
  // Without open sums this is empty, so the text it is added to stays as it is.
  return lines.length ? `<p>这些计划里还有账目没有结清，注销后对方会收到通知：</p><ul>${lines.join('')}</ul>` : ''
}

export const commonHandlers: Handlers<typeof commonCalls> = {
  'common.init': ({ settings: { local, mapTiles: url, mapDatum: datum, mapCredit: attribution, serviceArticle, serviceContact, ...settings } }) => ok<AppConfig>({
    // What a provider is there for; the balance always pays.
    payment: paymentProvider({ local }) ? ['wallet', 'wechat', 'alipay', 'iospay'] : ['wallet'],
    accounts: accountProviders({ local, ...settings }),
    site: addressesOf(settings)[0],
    map_tiles: url ? { url, datum, attribution } : undefined,
    service_article: serviceArticle,
    service_contact: serviceContact || undefined,
    has_model: hasModel(settings) || undefined,
    has_real_name: Boolean(settings.realNameUrl) || undefined,
  }),

  'common.template': () => refuse('暂无模板'),

  'common.richText': async ({ db, me, settings: { serviceContact } }, { id }) => {
    const text = richTexts[id]
    if (!text)
      return refuse('内容不存在')
    // Only a signed-in reader has sums to look up; others get the plain text below.
    if (id === CLOSING && me)
      return ok({ ...text, content: text.content + await openSums(db, me.id) })
    // The contact is added to a copy, because `richTexts` is shared by all requests and would
    // otherwise grow with each one.
    return ok(id === CONTACT && serviceContact ? { ...text, content: `${text.content}<h3>客服微信</h3><p>${serviceContact}</p>` } : text)
  },

  'common.debug': async ({ db, address }, { info }) => {
    // Anybody can send it.
    if (await mayTry(db, `debug from ${address}`, 10, 3600))
      console.warn('A sign-in with another account failed:', JSON.stringify(info).slice(0, 300))
    // The answer is the same whether or not the report was logged, so the sender doesn't notice
    // the limit.
    return ok(null)
  },
}
