/*
 * Builds the large plan that the benchmark saves and reads. Days, items and the plan start from
 * the record module's own blanks and are then filled; what is filled in here depends on the seed
 * alone.
 */
import type { PlanRecord } from '@contract/records/plan'
import { blankPlan, blankValue, newDays, newItem, newSubItem, withDays } from '@contract/records/plan'

const advice = '门票要提前在公众号上预约，出地铁站往北走十分钟就到。早上人少，光线也好，可以多留一点时间；中午在附近的小馆子坐下来慢慢吃，下午沿着河边往回走，傍晚桥上能看见整座老城的灯一盏盏亮起来。'

/** 10 days of 20 items: places with pictures and notes, every fifth with a linked checklist. */
export function heavyPlan(seed: number): PlanRecord {
  const days = newDays(10, 1_800_000_000)
  days.forEach((day, d) => {
    for (let i = 0; i < 20; i++) {
      // Each seed has 200 numbers of its own: seed 1 with d = 2 and i = 3 gives 243, and seed 2
      // begins at 400. So names, pictures and positions differ between plans.
      const n = seed * 200 + d * 20 + i
      const place = newItem({
        ...blankValue('location'),
        name: `地方${n}`,
        note: advice.slice(n % 40, n % 40 + 10 + n % 20),
        img: `/pictures/place/${n}.svg`,
        upType: 'web',
        latitude: 30 + n / 7919,
        longitude: 120 + n / 7907,
        data: { latitude: 30 + n / 7919, longitude: 120 + n / 7907, name: `地方${n}`, address: `湖滨路${n}号`, province: '浙江省', city: '杭州市', district: '西湖区' },
        price: n % 90,
        images: [`/pictures/scene/${n}.svg`],
      })
      if (i % 5 === 0)
        place.link.push(newSubItem({ ...blankValue('inventory'), title: '出门前', list: ['雨伞', '充电宝', '身份证'].map(name => ({ name, isOk: false })) }))
      day.componentList.push(place)
    }
  })
  return withDays({ ...blankPlan(), name: `杭州十日${seed}` }, days)
}
