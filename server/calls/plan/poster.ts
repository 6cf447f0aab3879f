/*
 * Draws a plan's share card as one SVG string, with no file or network access of its own. Texts
 * are first broken into rows by estimated width, since SVG text does not wrap by itself, then
 * escaped and placed at fixed heights. Only the note moves, depending on how many rows the name
 * takes.
 */
import QRCode from 'qrcode'

export interface Poster {
  id: number
  name: string
  note: string
  facts: string
  author: string
  /** Pictures as data URLs, or empty. */
  cover: string
  /**
   * When empty, no picture is drawn and the author's name starts at 50 instead of 130.
   */
  avatar: string
  link: string
  /** Shows the plan's number, by which the app finds it. */
  withCode: boolean
}

const WIDTH = 750
const HEIGHT = 1200
/**
 * The avatar and its round clip have their own numbers, so they must be moved by hand if this
 * changes.
 */
const MARGIN = 50

/**
 * Turns markup signs into numeric references, so "<" becomes "&#60;" and a plan's name can't break
 * the SVG.
 */
const escaped = (text: string) => text.replace(/[<>&"]/g, sign => `&#${sign.charCodeAt(0)};`)

/** Breaks a text into lines of so many Chinese characters; Latin ones are half as wide. */
export function wrap(text: string, width: number, lines: number): string[] {
  const rows = ['']
  let used = 0
  for (const sign of text.replace(/\s+/g, ' ').trim()) {
    // With a width of 13, a row holds 13 Chinese characters or 23 Latin ones (23 × 0.55 = 12.65).
    const size = sign.charCodeAt(0) < 0x2E80 ? 0.55 : 1
    if (used + size > width) {
      // The last row is full and text remains, so its end makes way for the ellipsis and the rest
      // is dropped.
      if (rows.length === lines) {
        rows.push(`${rows.pop()?.slice(0, -1)}…`)
        return rows
      }
      rows.push('')
      used = 0
    }
    rows.push(rows.pop() + sign)
    used += size
  }
  return rows
}

function paragraph(rows: string[], y: number, size: number, style: string) {
  return rows.map((row, i) => `<text x="${MARGIN}" y="${y + i * size * 1.5}" font-size="${size}" ${style}>${escaped(row)}</text>`).join('')
}

/** A card to send around: cover, name and a code that opens the plan. */
export async function drawPoster({ id, name, note, facts, author, cover, avatar, link, withCode }: Poster): Promise<string> {
  const code = await QRCode.toString(link, { type: 'svg', margin: 0 })
  const title = wrap(name, 13, 2)
  // 72 is the title's row height, 48 × 1.5: the note starts at 802 under one row and at 874 under
  // two.
  const noteTop = 730 + title.length * 72
  return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${WIDTH} ${HEIGHT}" width="${WIDTH}" height="${HEIGHT}" font-family="PingFang SC, Noto Sans CJK SC, Microsoft YaHei, sans-serif">
<defs><clipPath id="face"><circle cx="82" cy="1082" r="32"/></clipPath></defs>
<rect width="100%" height="100%" fill="#fff"/>
<rect width="${WIDTH}" height="640" fill="#e8f1ff"/>
${cover && `<image href="${cover}" width="${WIDTH}" height="640" preserveAspectRatio="xMidYMid slice"/>`}
${paragraph(title, 730, 48, 'font-weight="700" fill="#303133"')}
${paragraph(wrap(note, 24, 2), noteTop, 27, 'fill="#909399"')}
<text x="${MARGIN}" y="1010" font-size="28" fill="#246afd">${escaped(facts)}</text>
${avatar && `<image href="${avatar}" x="50" y="1050" width="64" height="64" preserveAspectRatio="xMidYMid slice" clip-path="url(#face)"/>`}
<text x="${avatar ? 130 : MARGIN}" y="1092" font-size="28" fill="#606266">${escaped(author)}</text>
<svg x="530" y="960" width="170" height="170">${code}</svg>
<text x="615" y="1165" font-size="22" fill="#909399" text-anchor="middle">${withCode ? `领取码 ${id}` : '扫码查看计划'}</text>
</svg>`
}
