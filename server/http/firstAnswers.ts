import type { Context } from '../calls/handler'
import { handlers } from '../calls'

/**
 * The home opens with these calls. Their answers travel in its document, so that it is full as soon as the app runs,
 * and its first banner is fetched meanwhile. Other pictures are asked for in the size of their boxes.
 * Plans carry the reader's own likes: that answer serves strangers alone.
 */
export async function firstAnswers(settings: Pick<Context, 'db' | 'settings'>): Promise<string> {
  const context: Context = { ...settings, me: undefined, address: '' }
  const banners = await handlers['square/Swiper getList'](context, {})
  const hotCities = { group: 'plan', type: 'square' } as const
  const cities = await handlers['tag/Search getListImg'](context, hotCities)
  const firstPage = { page: 1 }
  const everybody = {
    'square/Swiper getList': { fields: {}, reply: banners },
    'design/Config getIndexIcon': { fields: {}, reply: await handlers['design/Config getIndexIcon'](context, {}) },
    'tag/Search getListImg': { fields: hotCities, reply: cities },
  }
  const strangers = {
    'plan/Common getPlanHot': { fields: firstPage, reply: await handlers['plan/Common getPlanHot'](context, firstPage) },
  }
  const json = JSON.stringify({ everybody, strangers }).replaceAll('<', '\\u003c')
  const pictures = rows(banners).slice(0, 1).map(({ image }) => `<link rel="preload" as="image" href="${image.replaceAll('&', '&amp;')}">`)
  return `${pictures.join('')}<script type="application/json" id="first-answers">${json}</script>`
}

function rows(answer: { code: number, data?: unknown }) {
  return answer.code === 1 ? answer.data as { image: string }[] : []
}
