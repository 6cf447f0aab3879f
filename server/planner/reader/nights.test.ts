/*
 * Checks that days without names are split at nights or at hours that begin anew.
 */
import { expect, it } from 'vitest'
import { readNote } from './index'

// 8:30 after 9:00 begins no day: the hour before it would have to lie after noon.
it.each([
  ['10:30 宽窄巷子|19:30 锦里|——睡——|11:00 武侯祠', '宽窄巷子、锦里古街 | 武侯祠博物馆'],
  ['宽窄巷子|锦里|💤|武侯祠', '宽窄巷子、锦里古街 | 武侯祠博物馆'],
  ['8点 宽窄巷子|下午3点 锦里|早上9点 武侯祠', '宽窄巷子、锦里古街 | 武侯祠博物馆'],
  ['9:00 宽窄巷子|8:30 武侯祠', '宽窄巷子、武侯祠博物馆'],
])('tells the days by the nights between them: %s', (list, days) => {
  const told = readNote(`成都\n${list.replaceAll('|', '\n')}`).days
  expect(told.map(day => day.flatMap(entry => entry.kind === 'place' ? [entry.sight.name] : []).join('、')).join(' | ')).toBe(days)
})
