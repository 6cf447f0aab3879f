import type { DayStructure, PlanItemRecord } from '@contract/records/plan'
import type { Shapes } from './items'
import type { Block } from './paper'
import { dateText } from '../../data/timeText'
import { mark } from '../draw'
import { drawItem } from './items'
import { card, column, labels, picture, row, text } from './paper'

export const WIDTH = 750
const MARGIN = 32
const INNER = WIDTH - 2 * MARGIN
const GAP = 22

export interface LongPlan {
  id: number
  name: string
  note: string
  image: string
  facts: string[]
  author: { nickname: string, avatar: string }
  days: DayStructure[]
}

const onMargin = (block: Block): Block => ({ height: block.height, draw: (x, y) => block.draw(x + MARGIN, y) })

function head({ name, note, image, facts, author }: LongPlan): Block {
  const cover = picture(image, WIDTH, 520, 0)
  const title = text(name, INNER, { size: 54, bold: true, colour: '#fff', most: 3 })
  return column([
    {
      height: cover.height,
      draw: (x, y) => `${cover.draw(x, y)}<linearGradient id="shade" x2="0" y2="1"><stop stop-color="#0b1735" stop-opacity=".28"/><stop offset=".4" stop-color="#0b1735" stop-opacity="0"/><stop offset="1" stop-color="#0b1735" stop-opacity=".8"/></linearGradient><rect x="${x}" y="${y}" width="${WIDTH}" height="${cover.height}" fill="url(#shade)"/>${
        title.draw(x + MARGIN, y + cover.height - title.height - 24)}`,
    },
    onMargin(row([[72, picture(author.avatar, 72, 72, 36)], [INNER - 92, column([text(author.nickname, INNER - 92, { size: 30, bold: true, most: 1 }), labels(facts, INNER - 92)], 4)]])),
    onMargin(text(note, INNER, { colour: '#5b606b' })),
  ], 24)
}

function dayHead(day: DayStructure, index: number): Block {
  const date = day.date ? dateText(day.date * 1000) : ''
  const title = text(day.name, INNER - 150, { size: 40, bold: true })
  return onMargin(column([
    { height: 24, draw: () => '' },
    row([
      [110, { height: 56, draw: (x, y) => `<rect x="${x}" y="${y + 4}" width="110" height="52" rx="16" fill="#246afd"/><text x="${x + 55}" y="${y + 40}" font-size="28" font-weight="700" fill="#fff" text-anchor="middle">第${index + 1}天</text>` }],
      [INNER - 130, title],
    ]),
    text(date, INNER, { size: 24, colour: '#737986' }),
  ], 6))
}

/** How wide and high the code is that opens the plan when it is scanned. */
const CODE = 190
const PADDING = 24

function foot(id: number): Block {
  const words = INNER - 280
  return column([
    onMargin(card(row([
      [CODE, { height: CODE, draw: () => '' }],
      [words, column([
        text('扫码打开计划', words, { size: 34, bold: true }),
        text('看地图、查天气，也可以拷贝成自己的行程', words, { size: 26, colour: '#5b606b' }),
        labels([`领取码 ${id}`], words, { size: 28 }),
      ], 10)],
    ], 32), INNER, { padding: PADDING })),
    { height: 60, draw: (x, y) => `<g transform="translate(${x + 252} ${y - 44})">${mark}<text x="112" y="79" font-size="32" font-weight="700" fill="#41557d">Lumatra</text></g>` },
    { height: 10, draw: () => '' },
  ], 30)
}

/** Where the foot has room for the code, from the lower left corner of the picture. */
export const roomForCode = () => ({ left: MARGIN + PADDING, bottom: foot(0).height + GAP - PADDING, size: CODE })

/** Editors may send anything: what can't be drawn is left out. */
function drawKnown(item: PlanItemRecord, shapes: Shapes): Block {
  try {
    return drawItem(item, INNER, shapes)
  }
  catch {
    return column([])
  }
}

function* dayBlocks(days: DayStructure[], shapes: Shapes): Generator<Block> {
  for (const [index, day] of days.entries()) {
    yield dayHead(day, index)
    if (!day.componentList.length)
      yield onMargin(text('暂无内容~', INNER, { colour: '#737986', align: 'center' }))
    for (const item of day.componentList)
      yield onMargin(drawKnown(item, shapes))
  }
}

/** Twice as high as a JPEG gets: half as wide, it can just be read. Drawing more would take minutes, in which nobody else gets his picture. */
const HIGHEST = 130_000

/** The plan from its cover to its code, in pieces that stand one under the other. */
export function layPlan(plan: LongPlan, shapes: Shapes): Block[] {
  const shown = [head(plan)]
  let height = 0
  for (const block of dayBlocks(plan.days, shapes)) {
    height += block.height + GAP
    if (height > HIGHEST) {
      shown.push(onMargin(text('计划很长，后面的内容请扫码查看', INNER, { align: 'center' })))
      break
    }
    shown.push(block)
  }
  return [...shown, foot(plan.id)].filter(block => block.height > 0)
}

/** Pieces together on sheets of about this height, which can be drawn one after the other. */
export function toSheets(blocks: Block[], height = 4000): Block[] {
  const sheets: Block[][] = [[]]
  for (const block of blocks) {
    if (column(sheets.at(-1)!, GAP).height > height)
      sheets.push([])
    sheets.at(-1)!.push(block)
  }
  return sheets.map((sheet) => {
    const whole = column(sheet, GAP)
    return { height: Math.ceil(whole.height + GAP), draw: whole.draw }
  })
}
