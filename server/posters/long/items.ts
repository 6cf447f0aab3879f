/*
 * Turns the items of a plan into blocks, which know their height at once and are drawn only when
 * they get their place. `drawItem` chooses by the item's type and is called again for what is
 * linked to a place or gathered under a heading, with the width that is left there. Missing facts
 * become empty text, and the measured shapes travel down unchanged to wherever a large picture may
 * stand.
 */
import type { DelicacyValue, InventoryValue, LocationValue, PlanItemRecord, Seconds, SimulatedExpensesValue, SubItem, TrafficLeg, TrafficValue } from '@contract/records/plan'
import type { Block } from './paper'
import { minuteText } from '../../data/timeText'
import { escaped } from '../draw'
import { card, column, grid, labels, picture, row, text } from './paper'

const soft = '#5b606b'
const faint = '#737986'

/** Height by width of the pictures that are shown whole. */
export type Shapes = ReadonlyMap<string, number>

const two = (value: number) => String(value).padStart(2, '0')
/** Seconds of the day as a clock shows them. */
const clock = (seconds: number) => `${two(Math.floor(seconds / 3600))}:${two(Math.floor(seconds % 3600 / 60))}`
/**
 * Zero, empty text and words that are no number give nothing, so no bare ¥ appears. What passes
 * keeps its own spelling: '12.50' becomes ¥12.50.
 */
const yuan = (price: number | string) => Number(price) > 0 ? `¥${price}` : ''

/**
 * Squares, three to a line: of a width of 628, 28 stay free and each side is 200.
 */
const pictures = (addresses: string[], width: number) => grid(addresses.map(address => picture(address, (width - 28) / 3, (width - 28) / 3)), 3, width)

/**
 * Linked items are drawn inside the card, at its inner width and with a fill of their own, so that
 * they stand out from it.
 */
function place(value: LocationValue, linked: SubItem[], width: number, shapes: Shapes, fill: string): Block {
  const inner = width - 48
  const side = 190
  const { startTime, endTime, name, label, price, note, data, img, images } = value
  // 32400 and 37800 give 09:00 — 10:30. Without an end only the start is shown, and an end without
  // a start is left out.
  const times = startTime ? clock(startTime) + (endTime ? ` — ${clock(endTime)}` : '') : ''
  const about = inner - side - 22
  return card(column([
    row([
      [side, picture(img, side, side)],
      [about, column([
        text(times, about, { size: 26, bold: true, colour: '#246afd' }),
        text(name, about, { size: 34, bold: true, most: 2 }),
        labels([label, yuan(price)], about),
        text(data.address ?? '', about, { size: 22, colour: faint, most: 2 }),
      ], 6)],
    ], 22),
    text(note, inner, { colour: soft }),
    pictures(images, inner),
    ...linked.map(item => drawItem(item, inner, shapes, '#f4f7fc')),
  ], 18), width, { fill })
}

/**
 * `minuteText` gets milliseconds, hence the factor. A time that is missing or zero takes its word
 * with it, so 出发 never stands alone.
 */
const moment = (word: string, seconds: Seconds) => Number(seconds) > 0 ? `${word} ${minuteText(Number(seconds) * 1000)}` : ''

/**
 * Empty parts are filtered out before joining, so no separator is left over. A step that knows
 * only one of its two stops shows that one without an arrow.
 */
function leg({ name, time, distanceStr, price, startTime, endTime, step_line = [] }: TrafficLeg, width: number): Block {
  return column([
    text([name, time, distanceStr, yuan(price)].filter(Boolean).join('  ·  '), width, { size: 26, colour: '#246afd' }),
    text([moment('出发', startTime), moment('到达', endTime)].filter(Boolean).join('    '), width, { size: 24, bold: true }),
    // A single step says the same again.
    ...step_line.filter(({ title }) => title && (title !== name || step_line.length > 1)).map(({ title, geton, getoff }) =>
      text(`${title}：${[geton?.title, getoff?.title].filter(Boolean).join(' → ')}`, width, { size: 24, colour: soft })),
  ], 4)
}

/**
 * Takes no fill from its caller: ways stay blue wherever they stand, even within another card.
 */
function way({ start, end, note, images, list }: TrafficValue, width: number): Block {
  const inner = width - 48
  return card(column([
    text([start, end].filter(Boolean).join(' → '), inner, { size: 26, bold: true }),
    ...list.map(way => leg(way, inner)),
    text(note, inner, { size: 26, colour: soft }),
    pictures(images, inner),
  ], 8), width, { fill: '#e8f0ff' })
}

/**
 * The address is named only where it differs from the dish or shop above it; otherwise the same
 * name would stand there twice.
 */
function foods({ title, list }: DelicacyValue, width: number, fill: string): Block {
  const inner = width - 48
  const side = 130
  const about = inner - side - 20
  return card(column([
    text(title, inner, { size: 30, bold: true }),
    ...list.map(({ img, name, price, note, address }) => row([
      [side, picture(img, side, side)],
      [about, column([
        text([name, yuan(price)].filter(Boolean).join('  '), about, { bold: true }),
        text(address.name === name ? '' : address.name ?? '', about, { size: 22, colour: faint }),
        text(note, about, { size: 26, colour: soft }),
      ], 2)],
    ])),
  ]), width, { fill })
}

function checklist({ title, list }: InventoryValue, width: number, fill: string): Block {
  const inner = width - 48
  // Drawn by hand as a block, since its place is known only when `draw` is called with x and y.
  // One box serves all rows, because it keeps nothing between calls.
  const box: Block = { height: 43, draw: (x, y) => `<rect x="${x + 2}" y="${y + 8}" width="26" height="26" rx="7" fill="none" stroke="#9db4dd" stroke-width="3"/>` }
  return card(column([
    text(title, inner, { size: 30, bold: true }),
    ...list.map(({ name }) => row([[30, box], [inner - 50, text(name, inner - 50)]])),
  ], 8), width, { fill })
}

function costs({ title, list }: SimulatedExpensesValue, width: number, fill: string): Block {
  const inner = width - 48
  const line = (name: string, price: string, bold = false) => row([[inner - 200, text(name, inner - 200, { bold })], [180, text(price, 180, { align: 'right', bold, colour: bold ? '#f5491f' : soft })]])
  // Prices may be text. What doesn't begin with a number counts as 0, as a single NaN would spoil
  // the whole sum: 80, '12.5' and '' make ¥92.50.
  const sum = list.reduce((sum, { price }) => sum + (Number.parseFloat(String(price)) || 0), 0)
  return card(column([
    text(title, inner, { size: 30, bold: true }),
    ...list.map(({ name, price }) => line(name, yuan(price))),
    line('合计', `¥${sum.toFixed(2)}`, true),
  ], 8), width, { fill })
}

/** What can't stand on paper says where it is to be seen. */
const elsewhere = (words: string, width: number) => card(text(words, width - 48, { size: 26, colour: faint, align: 'center' }), width, { padding: 18 })

/** An item of any kind, with what is linked to it. */
export function drawItem(item: PlanItemRecord | SubItem, width: number, shapes: Shapes, fill = '#fff'): Block {
  const inner = width - 48
  switch (item.type) {
    case 'location':
      // Only items of the plan itself carry links. The check lets a linked place pass with an
      // empty list.
      return place(item.value, 'link' in item ? item.link : [], width, shapes, fill)
    case 'traffic':
      return way(item.value, width)
    case 'delicacy':
      return foods(item.value, width, fill)
    case 'inventory':
      return checklist(item.value, width, fill)
    case 'simulatedExpenses':
      return costs(item.value, width, fill)
    // A heading without a card: its entries keep the full width and the fill that was handed in.
    case 'type':
      return column([text(item.value.title, width, { size: 30, bold: true }), ...item.value.list.map(entry => drawItem(entry, width, shapes, fill))])
    case 'partition': {
      const { title, titleColor, lineColor, note, noteColor, noteAlign, backgroundColor } = item.value
      // The colour goes straight into an attribute here, so it has to be escaped on the spot, or a
      // quote in it would break the drawing.
      const line: Block = { height: 8, draw: (x, y) => `<rect x="${x}" y="${y}" width="${inner}" height="8" rx="4" fill="${escaped(lineColor)}"/>` }
      const words = column([text(title, inner, { size: 34, bold: true, colour: titleColor, align: 'center' }), line, text(note, inner, { size: 26, colour: noteColor, align: noteAlign })], 8)
      return card(words, width, { fill: backgroundColor || 'none' })
    }
    case 'text': {
      const { value, background, color, align } = item.value
      // Most are transparent, and stand on the ground of the page.
      return card(text(value, inner, { colour: color, align }), width, { fill: background || 'none' })
    }
    case 'bigImg':
      // Only the first picture is shown, as only that one was measured. Without a known shape, as
      // from the 301st on, it gets 4:3: 600 wide, 450 high.
      return column(item.value.list.slice(0, 1).map(address => picture(address, width, width * (shapes.get(address) ?? 0.75), 26)))
    case 'smallImg':
      return pictures(item.value.list, width)
    case 'plan': {
      // The embedded plan may lack its name, picture or days; each then leaves its place empty
      // instead of showing 'undefined'.
      const { name = '', image = '', day } = item.value.value
      return card(row([[130, picture(image, 130, 130)], [inner - 150, column([text(name, inner - 150, { bold: true, most: 2 }), text(day ? `${day}天的计划` : '', inner - 150, { size: 24, colour: faint })], 4)]]), width, { fill })
    }
    case 'weather':
      return elsewhere(`${item.value.city || item.value.name}天气：打开计划查看`, width)
    case 'video':
      return elsewhere(`${item.value.list.length}段视频：打开计划观看`, width)
    default:
      // A new type of item without a case of its own fails the type check here. If one turns up at
      // runtime all the same, it takes no content along and the rest of the plan is still drawn.
      item satisfies never
      return column([])
  }
}
