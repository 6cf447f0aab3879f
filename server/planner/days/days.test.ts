import type { ProposedPlace } from '@contract/records/proposal'
import { describe, expect, it } from 'vitest'
import { planTrip } from '../trip'
import { at, readHours } from './clock'
import { sunset } from './sun'

async function names(wish: string, now = '2027-04-14T04:00:00Z') {
  return (await planTrip(wish, new Date(now))).journey.map(day => day.filter((item): item is ProposedPlace => item.type === 'location').map(({ name }) => name))
}

describe('the days of a first visit', () => {
  it('lead to what the city is known for, and to no zoo', async () => {
    const seen = (await names('上海周末两天')).flat()
    expect(seen).toEqual(expect.arrayContaining(['外滩', '豫园', '南京路步行街']))
    expect(seen.join()).not.toMatch(/动物园|乐园/)
    expect((await names('带5岁孩子去上海四天')).flat().join()).toMatch(/动物园|乐园|海洋|自然博物馆/)
  })

  it.each([
    ['西安4天', '秦始皇帝陵博物院（兵马俑）', '华清宫'],
    ['北京3天', '故宫博物院', '天安门广场'],
    ['南京3天', '中山陵', '明孝陵'],
  ])('have on one day what every guide has there: %s', async (wish, one, other) => {
    expect(await names(wish)).toContainEqual(expect.arrayContaining([one, other]))
  })

  it.each([
    ['成都3天', '成都大熊猫繁育研究基地', at(7), at(9)],
    ['昆明3天', '石林风景区', at(7), at(9, 30)],
    ['敦煌4天', '鸣沙山月牙泉', at(14), at(19)],
    ['敦煌张掖5天', '张掖七彩丹霞', at(16, 30), at(18)],
    ['南京3天', '秦淮河画舫', at(18, 30), at(21)],
  ])('have the greatest at its hour: %s', async (wish, name, from, to) => {
    const { journey } = await planTrip(wish, new Date('2027-04-14T04:00:00Z'))
    const [, hour, minutes] = journey.flat().find((item): item is ProposedPlace => item.type === 'location' && item.name === name)?.note.match(/(\d+):(\d+)/) ?? []
    expect(at(Number(hour), Number(minutes))).toBeGreaterThanOrEqual(from)
    expect(at(Number(hour), Number(minutes))).toBeLessThanOrEqual(to)
  })

  it.each([
    ['镇远一日游', '镇远古城'],
    ['肇兴侗寨一日游', '肇兴侗寨'],
    ['洪崖洞附近玩一天', '洪崖洞'],
  ])('show by day what is best in the evening to whoever leaves before it: %s', async (wish, name) => {
    expect((await names(wish)).flat()).toContain(name)
  })

  it('have lunch at noon in the west, too', async () => {
    expect(JSON.stringify((await planTrip('西北大环线8天自驾', new Date('2027-04-14T04:00:00Z'))).journey)).not.toMatch(/1[6-9]:\d\d左右.{1,4}吃午饭/)
  })

  it('have a rest at the lodging for those who sleep at noon', async () => {
    const { journey } = await planTrip('带两岁宝宝去上海玩四天', new Date('2027-04-14T04:00:00Z'))
    expect(journey.slice(0, -1).filter(day => day.some(item => item.type === 'text' && item.note.includes('午休'))).length).toBeGreaterThan(1)
    expect(JSON.stringify((await planTrip('上海四天', new Date('2027-04-14T04:00:00Z'))).journey)).not.toContain('午休')
  })

  it('lead no parents up the steps where there is a boat', async () => {
    expect((await names('带爸妈去镇远3天')).flat().join()).not.toMatch(/石屏山|云台山/)
  })

  it('keep to the seasons', async () => {
    expect((await names('洛阳两天')).flat().join()).toMatch(/王城公园|国花园|植物园/)
    expect((await names('洛阳四天', '2027-07-14T04:00:00Z')).flat().join()).not.toMatch(/国花园|牡丹园/)
  })
})

it('knows closing days without hours, and how long it is light in the west', () => {
  expect(readHours('（周二闭馆）')).toEqual({ opens: at(9), closes: at(17), closedOn: [2] })
  const [beijing, kashgar] = [{ latitude: 39.9, longitude: 116.4 }, { latitude: 39.5, longitude: 76 }]
  expect(Math.abs(sunset(beijing, 12) - at(16, 50))).toBeLessThan(10)
  expect(Math.abs(sunset(kashgar, 7) - at(22, 20))).toBeLessThan(15)
})
