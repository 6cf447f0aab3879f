import { simplified } from '../../simplified'
import { partOfDay, weekday } from '../words'

/** What people and apps write in several ways, each with the one that is read here; later ones build on those before. */
const ways: { example: string, words: RegExp, plain: string | ((word: string) => string) }[] = [
  { example: '𝐃𝐚𝐲𝟏, ２天, and a blank as wide as a letter', words: /[\u3000\u{1D400}-\u{1D7FF}\uFF10-\uFF19\uFF21-\uFF3A]/giu, plain: sign => sign.normalize('NFKC') },
  { example: '1️⃣, with a sign for its colours', words: /[\uFE0F\u2060]/g, plain: '' },
  { example: '第一天（1.18 周一，到达）', words: new RegExp(`(?<=(?:第\\s?[一二三四五六七八九十\\d]{1,2}\\s?[天日]|d(?:ay)?\\s?\\d{1,2}|${weekday}|初[一二三四五六七八九十]|除夕)\\s*)[（【]((?:\\d{1,2}[./月日号-]|${weekday}|(?:大?年|正月)?初|除夕)[^（）【】:：]{0,16})[）】][：:]?`, 'gi'), plain: ' $1 ' },
]

/** Many write Chinese with the signs of an English keyboard: 断桥,没人. The comma in 1,200 is none. */
const signs: Record<string, string> = { ',': '，', ';': '；', '!': '！', '?': '？', '(': '（', ')': '）' }
const foreign = /[;!?()]|,(?!\d{3}(?!\d))/g
const punctuated = (text: string) => /[\u4E00-\u9FA5]/.test(text) ? text.replace(foreign, sign => signs[sign]!) : text

/** Letters that stand apart from each other, as in pictures: 厦 门 大 学, and not 西湖 灵隐 宋城. */
const isApart = /(?:[\u4E00-\u9FA5\d] ){3}[\u4E00-\u9FA5\d](?![\u4E00-\u9FA5\d])/
const apart = /(?<=(?:^|[^\u4E00-\u9FA5])[\u4E00-\u9FA5]) (?=[\u4E00-\u9FA5])|(?<=[\u4E00-\u9FA5]) (?=(?!第)[\u4E00-\u9FA5](?:[^\u4E00-\u9FA5]|$))|(?<=（) | (?=[）元])/g

/** 阿美 09:13, above what she wrote. In a chat, somebody has more than one such line. */
const moment = `(?:(?:(?:20\\d\\d[-/年])?\\d{1,2}[-/月]\\d{1,2}日?|[今昨]天|${weekday}|${partOfDay}) *)*\\d{1,2}:\\d\\d(?::\\d\\d)?`
const sender = new RegExp(`^(?!${partOfDay}|${weekday}|[今昨]天)([^\\d\\s，。:：]{1,12}) +${moment} *(?:\\n|$)`, 'gm')
function withoutSenders(text: string): string {
  const names = [...text.matchAll(sender)].map(([, name]) => name)
  return new Set(names).size < names.length ? text.replace(sender, '') : text
}

/** Signs that a text was read from a picture: 第二夭, 7O元. */
const misread = /第\s?\S\s?[夭曰]|\dO/

/** The text as it was meant, the same in its own letters, 頤和園, and whether these can't be trusted. */
export function clean(given: string): { text: string, written: string, isPicture: boolean } {
  const plain = ways.reduce((text, { words, plain }) => text.replace(words, plain as string), withoutSenders(punctuated(given)))
  const whole = isApart.test(plain) ? plain.replace(apart, '') : plain
  const written = whole.replace(/(?<=\d)O(?=\d|\s*元)/g, '0')
  return { text: simplified(written), written, isPicture: misread.test(whole) || whole !== plain }
}
