/*
 * Runs `understandPhoto` against scripted readings instead of pictures. `photo` hands out one list
 * of lines for each call and records the pixels asked for, so the tests check both the ticket and
 * how many readings it took.
 */
import { expect, it } from 'vitest'
import { settings } from '../../settings'
import { understandPhoto } from './photo'

/** Lines as the reader takes them from a drawn ticket: from few pixels, then from many. */
function photo(...readings: string[][]) {
  const asked: (number | undefined)[] = []
  async function read(pixels?: number) {
    asked.push(pixels)
    // The push comes first, so the length less one picks this call's reading. Past the last one it
    // is undefined, which `understandPhoto` takes for a picture that can't be read.
    return readings[asked.length - 1]
  }
  return { asked, read }
}

const when = '2027 年 05 月 0] 唱 19:29 开 02 车 01F 号'

it('a ticket in large letters is read from few pixels, with what photos do to its number', async () => {
  const { asked, read } = photo(['Z65H012354 检票 :11B', '重庆北站 GZ8601 成都东站', when, '圣 190.5 元二等座', '65387300010121H012345 杭州东售'])
  expect(await understandPhoto(settings, read)).toMatchObject({ 动车次: 'G8601', 出发车站: '重庆北站', 到达车站: '成都东站', 出发时间: { 月: 5, 日: 1, 时: 19, 分: 29 }, 花费: 190.5 })
  expect(asked).toHaveLength(1)
})

it('what the large letters leave open comes from the small ones; a station that could be several stays empty', async () => {
  // The first reading tells no time, so the ticket isn't whole and the second has to add 出发时间.
  const { asked, read } = photo(['广川南站 K528 上海虹乔站', '限乘当日当次车'], ['广川南站 K528 上海虹乔站', when])
  const ticket = await understandPhoto(settings, read)
  expect(ticket).toMatchObject({ 到达车站: '上海虹桥站', 座位: '2车01F号', 出发时间: { 时: 19 } })
  expect(ticket).not.toHaveProperty('出发车站')
  expect(asked).toHaveLength(2)
})

it('other pictures are no tickets, and what can\'t be read is told', async () => {
  expect(await understandPhoto(settings, photo(['西湖一日游'], ['西湖一日游']).read)).toEqual({})
  expect(await understandPhoto(settings, photo().read)).toBeUndefined()
})
