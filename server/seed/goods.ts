import type { goods, goodsKinds } from '../data/schema/shop'
import type { Dish } from '../services/gazetteer/tables'
import { pictures } from '../pictures/urls'
import { openCities, shortName, sightsOf } from '../services/gazetteer/cities'
import { dishes } from '../services/gazetteer/tables'

type Goods = typeof goods.$inferInsert
type Kind = typeof goodsKinds.$inferInsert
type City = typeof openCities[number]

const promises = [
  { title: '发货', content: '付款后48小时内发出' },
  { title: '运费', content: '满99元包邮' },
  { title: '售后', content: '签收后7天内可以申请退货' },
]

/** A city's specialties, one by one or as a present. */
function souvenirs(city: City): { goods: Goods, kinds: Kind[] } {
  const own = dishes.filter(dish => dish.city_code === city.code && dish.kind === '特产')
  const id = Number(city.code) * 10 + 1
  const text = ({ id, name, note }: Dish) => `<h3>${name}</h3><p>${note}</p><p><img src="${pictures.food(id)}" alt="${name}"></p>`
  return {
    goods: {
      id,
      cityCode: city.code,
      title: `${shortName(city)}伴手礼`,
      subtitle: `把${shortName(city)}的味道带回家：${own.map(({ name }) => name).join('、')}`,
      image: pictures.food(own[0]!.id),
      images: [...own.map(dish => pictures.food(dish.id)), city.page_top_image],
      content: own.map(text).join(''),
      params: promises,
      service: ['产地直发', '满99元包邮', '7天可退'],
      delivery: ['express', 'selfetch', 'store'],
      isSample: true,
    },
    kinds: own.flatMap((dish) => {
      const kind = { goodsId: id, image: pictures.food(dish.id) }
      // Later dishes are numbered from a thousand million on, and what the shop's own people sell from a hundred million.
      const number = dish.id % 1_000_000_000 * 10
      return [
        { ...kind, id: number + 1, name: dish.name, note: dish.note, cents: dish.price * 100, stock: 30 + dish.id * 37 % 170 },
        { ...kind, id: number + 2, name: `${dish.name} 礼盒`, note: ['两份装，送礼合适', '内附手提袋', '附一张手写卡片', '外盒可以当收纳盒', '盒子比单份大，行李箱请留些地方'].join('\n'), cents: dish.price * 200 + 900, stock: dish.id * 13 % 60 },
      ]
    }),
  }
}

const hours = (minutes: number) => `${Math.round(minutes / 30) / 2}小时`

/** Best known places of a city in a row, as a text that is delivered at once. */
function walk(city: City): { goods: Goods, kinds: Kind[] } {
  const stops = sightsOf(city.code).slice(0, 5)
  const id = Number(city.code) * 10 + 2
  const sent = stops.map(({ name, address, open, minutes, note }, i) => [`${i + 1}. ${name}（${address}）`, `${open ? `开放时间 ${open}，` : ''}建议停留${hours(minutes)}`, note].join('\n')).join('\n\n')
  return {
    goods: {
      id,
      cityCode: city.code,
      title: `${shortName(city)}漫步路线单`,
      subtitle: '付款后马上收到，出门照着走',
      image: pictures.place(stops[0]!.id),
      images: stops.map(stop => pictures.place(stop.id)),
      content: `<p>${stops.length}个最值得去的地方，附地址、开放时间和建议停留时间。付款后在订单里查看全文。</p>`,
      params: [{ title: '发货', content: '付款后自动发货' }],
      service: ['自动发货'],
      delivery: ['autosend'],
      isSample: true,
    },
    kinds: [{ id: 1_000_000 + Number(city.code), goodsId: id, name: '电子版', image: pictures.place(stops[0]!.id), note: '', cents: 100, stock: 9999, sent }],
  }
}

/** What the shop sells from the beginning: the specialties and the sights of each city. */
export const sampleGoods = openCities.flatMap(city => [...city.snacks_count ? [souvenirs(city)] : [], walk(city)])
