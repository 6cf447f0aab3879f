import { simplified } from '../../simplified'

/** Letters that stand apart from each other, as in pictures: 厦 门 大 学. */
const isApart = /(?<![\u4E00-\u9FA5\d])(?:[\u4E00-\u9FA5\d] ){3}[\u4E00-\u9FA5\d](?![\u4E00-\u9FA5\d])/
const apart = /(?<=(?:^|[^\u4E00-\u9FA5])[\u4E00-\u9FA5]) (?=[\u4E00-\u9FA5])|(?<=[\u4E00-\u9FA5]) (?=(?!第)[\u4E00-\u9FA5](?:[^\u4E00-\u9FA5]|$))/g

/** Ornate ones, as in 𝐃𝐚𝐲𝟏. */
const letters = /[\u{1D400}-\u{1D7FF}]/gu

/** Signs that a text was read from a picture: 第二夭, Dayl, 7O元. */
const misread = /第[\n\r\u2028\u2029]*(?:\S\s*|[\t\v\f \xA0\u1680\u2000-\u200A\u202F\u205F\u3000\uFEFF]\s*(?:\S\s*)?)[夭曰]|day\s*[lio](?![a-z])|\d[OIl]|[OIl]\d/i

/** Many write Chinese with the signs of an English keyboard: 断桥,没人. The comma in 1,200 is none. */
const signs: Record<string, string> = { ',': '，', ';': '；', '!': '！', '?': '？', '(': '（', ')': '）' }
const foreign = /[;!?()]|,(?!\d{3}(?!\d))/g
/** What apps write in the place of pictures and faces: [图片], [哇R]. */
const placeholders = /[[【](?:图片|照片|视频|表情|动画表情|语音|位置|链接|文件|[\u4E00-\u9FA5]{1,4}[RH])[\]】]/g

/** Signs as Chinese sentences have them. */
const punctuated = (text: string) => /[\u4E00-\u9FA5]/.test(text) ? text.replace(foreign, sign => signs[sign]!) : text

/** The text as it was meant, the same in its own letters, 頤和園, and whether these can't be trusted. */
export function clean(given: string): { text: string, written: string, isPicture: boolean } {
  const plain = punctuated(given.replace(placeholders, '')).replace(letters, letter => letter.normalize('NFKC')).replace(/[笫苐弟](?=\s?[一二三四五六七\d]\s?[天夭日曰])/g, '第').replace(/\u200B|\uFE0F/g, '').replaceAll('\u2060', '').replace(/(?<=(?:第|d(?:ay)?[.\s]?)\d)\u20E3/gi, '').replace(/\u3000/g, ' ').replace(/[\uFF10-\uFF19\uFF21-\uFF3A]/gi, digit => String.fromCharCode(digit.charCodeAt(0) - 0xFEE0))
  // 厦 门 大 学, and not 西湖 灵隐 宋城.
  const text = (isApart.test(plain) ? plain.replace(apart, '') : plain).replace(/(?<=[（(]) | (?=[）)元])/g, '')
  const digits = text.replace(/(?<=\d)O(?=\d|\s*元)/gi, '0').replace(/(?<=\d)[lI](?=\d|\s*元)/g, '1')
  return { text: simplified(digits), written: digits, isPicture: misread.test(text) || plain.length - text.length > 5 }
}
