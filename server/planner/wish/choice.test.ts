/*
 * Runs `decide` on whole sentences and compares the places that can still be read from its text,
 * each counted once.
 */
import { expect, it } from 'vitest'
import { standing, withoutStrokes } from '../changes'
import { placesIn } from './aims'
import { decide } from './choice'

const left = (text: string) => [...new Set(placesIn(withoutStrokes(standing(decide(text, placesIn).text))).map(({ word }) => word))]

// Order matters to `toEqual`. 上海 stays beside 苏州, as a home is no option to drop; 长沙还是武汉 settles
// nothing, so both stay.
it.each([
  ['老公说青岛我说三亚，石头剪刀布他赢了', '青岛'],
  ['我想去大理，闺蜜想去丽江，她嗓门大，听她的', '丽江'],
  ['室友投了三票给重庆，我一个人投成都，输了', '重庆'],
  ['后来一看机票，三亚比海口贵一半，那就海口呗', '海口'],
  ['青岛大连纠结一个月了，同事说青岛人多，那大连', '大连'],
  ['西安、成都都想去，假只够去一个，西安留到明年', '成都'],
  ['大连哈尔滨都有企鹅，挑暖和的那个', '大连'],
  ['银川和西宁，哪个凉快去哪个', '西宁'],
  ['从上海走，苏州和黄山挑个近的', '上海', '苏州'],
  ['衢州和上饶哪个好，算了直接前面那个', '衢州'],
  ['厦门好，泉州便宜，那就泉州', '泉州'],
  ['爸要去西安，妈要去三亚，我出钱我说了算：厦门', '厦门'],
  ['成都、重庆、贵阳，我圈了中间那个', '重庆'],
  ['长沙还是武汉，三天', '长沙', '武汉'],
  ['先去成都，最后去重庆', '成都', '重庆'],
  ['北京三天，还是从天津走，天津一天', '北京', '天津'],
])('one of several cities: %s', (text, ...cities) => expect(left(text)).toEqual(cities))
