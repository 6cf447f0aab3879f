import type { Entry } from './dictionary'
import { pinyin } from 'pinyin-pro'
import { grouped, remembering } from '../maps'

const isChinese = (text: string) => /^[\u4E00-\u9FA5]+$/.test(text)

/** Many people speak and write zh like z, ing like in, and l like n. */
const blurred = (sound: string) => sound.replace(/^([zcs])h/, '$1').replace(/ng$/, 'n').replace(/^l/, 'n')

/** All ways to say the letter. */
const soundsOf = remembering((letter: string) => pinyin(letter, { toneType: 'none', type: 'array', multiple: true }).map(blurred))

/** Letters that people mix up by their shape. */
const lookalikes = '州卅 宫官 未末 己已 鸟乌 崖涯 侯候 陵棱 塘搪 园圆 广厂 干千 土士 大太 人入 古吉 洲州 庙届 寺寿 龙尤 桥轿 栈线'.split(' ')
/** The second beach is none that was meant for the first. */
const isNumber = (letter: string) => /[一二三四五六七八九十]/.test(letter)
const looksLike = (one: string, other: string) => lookalikes.some(pair => pair.includes(one) && pair.includes(other))

/** Names that are known with one letter wrong, as when they were typed by their sound or read from a picture. */
export class Misspelt {
  /** By their first and by their second letter: one of the two is right. */
  readonly #byLetter: ReadonlyMap<string, Entry[]>

  constructor(entries: readonly Entry[]) {
    this.#byLetter = grouped(entries.filter(([word]) => isChinese(word)).flatMap(entry => [[`0${entry[0][0]}`, entry], [`1${entry[0][1]}`, entry]] as const))
  }

  /** Of names that are well longer than what is known to stand there: after 广州, one more letter can be anything. In a text from a picture, any letter can stand for a similar one. */
  find(text: string, start: number, known = 0, isPicture = false): Entry | undefined {
    return this.#options(text, start).find(([word]) => word.length > known + (known && 1) && isNearly(text.slice(start, start + word.length), word, isPicture))
  }

  /** All that the whole text can be. */
  nearly(text: string): Entry[] {
    return this.#options(text, 0).filter(([word]) => word.length === text.length && isNearly(text, word, false))
  }

  #options(text: string, start: number): Entry[] {
    return [...this.#byLetter.get(`0${text[start]}`) ?? [], ...this.#byLetter.get(`1${text[start + 1]}`) ?? []]
  }
}

function isNearly(written: string, word: string, isPicture: boolean): boolean {
  if (written.length < word.length || !isChinese(written))
    return false
  const wrong = [...word].flatMap((letter, i) => letter === written[i] ? [] : [i])
  if (wrong.length !== 1)
    return false
  const [at] = wrong as [number]
  if (isNumber(word[at]!) && isNumber(written[at]!))
    return false
  return word.length > 4 || (isPicture && word.length > 2) || looksLike(word[at]!, written[at]!) || soundsOf(word[at]!).some(sound => soundsOf(written[at]!).includes(sound))
}
