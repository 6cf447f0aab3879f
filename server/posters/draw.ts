import type { SharedThing } from '../data/shared'
import QRCode from 'qrcode'

/** Pictures are data URLs, or empty. */
interface Poster extends SharedThing {
  /** What the code opens. */
  link: string
  /** What to do with it. */
  hint: string
  /** The plan's number, by which the app finds it. */
  code?: number
}

const WIDTH = 750
const HEIGHT = 1200
/** Of the picture. */
export const COVER = { width: WIDTH, height: 780 }
const MARGIN = 48

/** Control characters have no place in a picture's text, not even escaped. */
export const escaped = (text: string) => text.replace(/[\p{Cc}\uFFFE\uFFFF]/gu, '').replace(/[<>&"]/g, sign => `&#${sign.charCodeAt(0)};`)

/** Chinese characters are as wide as they are high, emoji a little wider, Latin ones about half of that. */
export const widthOf = (text: string) => [...text].reduce((width, sign) => width + (/\p{Extended_Pictographic}/u.test(sign) ? 1.25 : sign >= '⺀' ? 1 : /[A-Z]/.test(sign) ? 0.66 : 0.56), 0)

/** Never begins a line: the one before has room for it. */
const isClosing = (sign: string) => '，。、；：！？）》”’…'.includes(sign)

/** Latin words, numbers and prices stay whole. */
const begun = /[\p{Script=Latin}\d¥$.'’-]+$/u

/** Breaks a text into lines of so many Chinese characters. */
export function wrap(text: string, width: number, lines: number): string[] {
  const rows = ['']
  for (const sign of text.replace(/\s+/g, ' ').trim()) {
    const row = rows.pop()!
    if (widthOf(row + sign) <= width || (isClosing(sign) && widthOf(row) <= width))
      rows.push(row + sign)
    else if (rows.length + 1 === lines)
      return [...rows, `${[...row].slice(0, -1).join('')}…`]
    else
      rows.push(...broken(row, sign))
  }
  return rows
}

/** A line that is full, and the one that the next sign begins. */
function broken(row: string, sign: string): [string, string] {
  // A word that fills the line has no better place.
  const end = (/[\p{Script=Latin}\d]/u.test(sign) && begun.exec(row)?.index) || row.length
  return [row.slice(0, end), row.slice(end) + sign]
}

function paragraph(rows: string[], y: number, size: number, style: string) {
  return rows.map((row, i) => `<text x="${MARGIN}" y="${y + i * size * 1.5}" font-size="${size}" ${style}>${escaped(row)}</text>`).join('')
}

/** Labels side by side, as many as fit. */
function pills(facts: string[], y: number) {
  const size = 24
  let x = MARGIN
  return facts.map((fact) => {
    const width = widthOf(fact) * size + 36
    if (x + width > WIDTH - MARGIN)
      return ''
    const pill = `<rect x="${x}" y="${y}" width="${width}" height="46" rx="23" fill="#fff" fill-opacity=".24"/><text x="${x + width / 2}" y="${y + 32}" font-size="${size}" fill="#fff" text-anchor="middle">${escaped(fact)}</text>`
    x += width + 14
    return pill
  }).join('')
}

/** In the middle of a film's picture. */
const playSign = `<g transform="translate(${WIDTH / 2} 350)"><circle r="84" fill="#0b1735" fill-opacity=".36" stroke="#fff" stroke-width="6"/><path fill="#fff" d="M-24-40 44 0-24 40z"/></g>`

export const mark = '<g transform="translate(48 44) scale(.5)"><rect width="96" height="96" rx="23" fill="#246afd"/><circle cx="62" cy="37" r="17" fill="#ffc451"/><path fill="#fff" d="m14.600 50 65.600-28.800L41 59.600z"/><path fill="#dbe8ff" d="m41 59.600 39.200-38.400L63.400 82z"/></g>'

/** A card to send around: picture, title and author, and a code that opens what it tells of. */
export async function drawPoster({ title, note, facts, picture, isFilm, author, link, hint, code }: Poster): Promise<string> {
  const qr = await QRCode.toString(link, { type: 'svg', margin: 0, color: { dark: '#1d2b4f' } })
  const heading = wrap(title, 11.5, 2)
  const labels = pills(facts, COVER.height - 84)
  const headingTop = COVER.height - (labels ? 122 : 60) - (heading.length - 1) * 84
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}" width="${WIDTH}" height="${HEIGHT}" font-family="PingFang SC, HarmonyOS Sans SC, Noto Sans SC, Noto Sans CJK SC, Microsoft YaHei, sans-serif">
<defs>
<linearGradient id="foot" x2="0" y2="1"><stop stop-color="#0b1735" stop-opacity="0"/><stop offset="1" stop-color="#0b1735" stop-opacity=".78"/></linearGradient>
<linearGradient id="head" x2="0" y2="1"><stop stop-color="#0b1735" stop-opacity=".42"/><stop offset="1" stop-color="#0b1735" stop-opacity="0"/></linearGradient>
<linearGradient id="empty" x2="1" y2="1"><stop stop-color="#5f9bff"/><stop offset="1" stop-color="#246afd"/></linearGradient>
<clipPath id="face"><circle cx="88" cy="1102" r="40"/></clipPath>
</defs>
<rect width="100%" height="100%" fill="#fff"/>
<rect width="${WIDTH}" height="${COVER.height}" fill="url(#empty)"/>
${picture && `<image href="${picture}" width="${WIDTH}" height="${COVER.height}" preserveAspectRatio="xMidYMid slice"/>`}
<rect width="${WIDTH}" height="180" fill="url(#head)"/>
<rect y="${COVER.height - 440}" width="${WIDTH}" height="440" fill="url(#foot)"/>
${isFilm ? playSign : ''}
${mark}<text x="110" y="79" font-size="32" font-weight="700" fill="#fff">Lumatra</text>
${paragraph(heading, headingTop, 56, 'font-weight="700" fill="#fff"')}
${labels}
${paragraph(wrap(note, 23, 3), 846, 28, 'fill="#5b606b"')}
${author.avatar && `<image href="${author.avatar}" x="48" y="1062" width="80" height="80" preserveAspectRatio="xMidYMid slice" clip-path="url(#face)"/>`}
<text x="${author.avatar ? 148 : MARGIN}" y="1094" font-size="30" font-weight="700" fill="#303133">${escaped(wrap(author.nickname, 10, 1)[0]!)}</text>
<text x="${author.avatar ? 148 : MARGIN}" y="1134" font-size="24" fill="#737986">${escaped(hint)}</text>
${code === undefined ? '' : `<rect x="48" y="976" width="${widthOf(`领取码${code}`) * 30 + 66}" height="58" rx="14" fill="#e8f1ff"/><text x="70" y="1016" font-size="30" fill="#246afd">领取码 <tspan font-weight="700">${code}</tspan></text>`}
<rect x="518" y="968" width="184" height="184" rx="20" fill="#f4f8ff"/>
<svg x="534" y="984" width="152" height="152">${qr}</svg>
</svg>`
}
