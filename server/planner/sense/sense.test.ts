import { expect, it } from 'vitest'
import { saidOf } from '../roles/said'
import { noteSense, wishSense } from './index'
import { examplesIn, learn } from './learn'

function hears(sense: typeof noteSense, marked: string) {
  const [before, name, after] = marked.split(/[〔〕]/) as [string, string, string]
  return sense(saidOf(before + name + after, 0, { start: before.length, end: before.length + name.length })) < -1
}

it.each([
  [noteSense, '晚上本想再去〔宽窄巷子〕，娃睡着了，改天吧', true],
  [noteSense, '〔兵马俑〕人山人海，值', false],
  [wishSense, '〔乌镇〕商业味太重，给我换一个', true],
  [wishSense, '〔西湖〕人再多也要去', false],
])('%# %s', (sense, text, isRefused) => expect(hears(sense, text)).toBe(isRefused))

it('learns from marked texts what speaks for a visit', () => {
  const texts = ['〔+西湖〕真美', '〔-灵隐寺〕作罢', '〔+断桥〕真美⏎〔-龙井村〕作罢']
  const weights = learn(texts.flatMap(examplesIn))
  const of = (bit: string) => Math.sign(weights.find(one => one.bit === bit && one.spot === 'after')!.weight)
  expect([of('真美'), of('作罢')]).toEqual([1, -1])
})
