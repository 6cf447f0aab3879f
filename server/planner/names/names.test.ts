/*
 * Runs findNames on short texts as somebody in a given city writes them, and compares the sights
 * found, in text order, with those expected.
 */
import { expect, it } from 'vitest'
import { resolveCity } from '../../services/gazetteer/cities'
import { findNames, localNames } from './index'

const there = (city: string, text = '') => localNames([resolveCity(city)!], { text })

it.each([
  ['广州', '日落在Canton Tower底下拍', ['广州塔']],
  ['上海', 'Jing\'an Temple, then Yuyuan Garden', ['静安寺', '豫园']],
  ['北京', 'the great wall is great', ['八达岭长城']],
  ['福州', '省博不用门票，福建省博物馆', ['福建博物院', '福建博物院']],
  ['大同', '先去市博', ['大同市博物馆']],
  ['哈尔滨', '那个教堂', ['圣索菲亚教堂']],
  ['青岛', '栈桥→教堂→大鲍岛', ['栈桥', '圣弥厄尔大教堂', '大鲍岛文化休闲街区']],
  ['西安', '我带娃城墙上骑车', ['西安城墙永宁门']],
  ['沈阳', '逛博物馆', []],
  ['洛阳', '二里头博物馆', ['二里头夏都遗址博物馆']],
  ['厦门', '白城海滩', ['白城沙滩']],
  ['青岛', '第二海水浴场', []],
  ['景德镇', '去看无语菩萨', ['景德镇中国陶瓷博物馆']],
  ['景德镇', '陶瓷博物馆，去看无语菩萨', ['景德镇中国陶瓷博物馆']],
])('names in %s: %s', (city, text, places) => {
  // The text is needed twice: localNames leaves out 无语菩萨 once the text names its museum, so the
  // last row expects one sight, not two.
  const found = findNames(text, ['sight'], there(city, text))
  // Repeats count, as in 福州; where places share a name, only the first is compared.
  expect(found.flatMap(({ named: [one] }) => one?.kind === 'sight' ? [one.sight.name] : [])).toEqual(places)
})
