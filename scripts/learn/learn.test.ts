/*
 * Checks the learning from marked texts and the making of wishes on tiny inputs.
 */
import { expect, it } from 'vitest'
import { examplesIn, wishesOf } from './texts'
import { learn } from './weights'

it('learns from marked texts what speaks for a visit', () => {
  // Each wording stands in two of these texts, so three copies give it six examples; learn ignores
  // bits with fewer than four.
  const texts = Array.from({ length: 3 }).flatMap(() => ['〔+西湖〕真美', '〔-灵隐寺〕作罢', '〔+断桥〕真美⏎〔-龙井村〕作罢'])
  const weights = learn(examplesIn(texts, ['place']).place, 2)
  const speaksFor = (bit: string) => weights.get(`a ${bit}`)![0]! > weights.get(`a ${bit}`)![1]!
  expect([speaksFor('真美'), speaksFor('作罢')]).toEqual([true, false])
})

it('puts wishes together from the ways to say things', () => {
  const [wish] = wishesOf('# trip\n[去|到]AD\n# home\n从H出发\n# anywhere\nD\n# remarks\n谢谢\n# late\n赖床\n', 1)
  expect(wish).toMatch(/〔[+h=]/)
})
