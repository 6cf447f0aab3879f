import { expect, it } from 'vitest'
import { refusedInNote, refusedInWish } from './index'
import { examplesIn, learn } from './learn'

/** The places that are marked in the text, and not gone to. */
function refused(find: typeof refusedInNote, marked: string): string[] {
  const parts = marked.split(/[〔〕]/)
  const text = parts.join('')
  const places = parts.flatMap((part, i) => i % 2 ? [{ start: parts.slice(0, i).join('').length, end: parts.slice(0, i + 1).join('').length }] : [])
  return [...find(text, places)].map(({ start, end }) => text.slice(start, end))
}

it.each([
  [refusedInNote, '晚上本想再去〔宽窄巷子〕，娃睡着了，改天吧', ['宽窄巷子']],
  [refusedInNote, '〔兵马俑〕人山人海，值', []],
  [refusedInNote, 'D2〔云冈〕，〔悬空寺〕没去', ['悬空寺']],
  [refusedInWish, '〔乌镇〕商业味太重，给我换一个', ['乌镇']],
  [refusedInWish, '〔西湖〕人再多也要去', []],
])('%# %s', (find, text, names) => expect(refused(find, text)).toEqual(names))

it('learns from marked texts what speaks for a visit', () => {
  const texts = ['〔+西湖〕真美', '〔-灵隐寺〕作罢', '〔+断桥〕真美⏎〔-龙井村〕作罢']
  const weights = learn(texts.flatMap(examplesIn))
  const of = (bit: string) => Math.sign(weights.find(one => one.bit === bit && one.spot === 'after')!.weight)
  expect([of('真美'), of('作罢')]).toEqual([1, -1])
})
