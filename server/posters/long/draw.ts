import type { Buffer } from 'node:buffer'
import type { Gallery } from '../../pictures/gallery'
import type { LongPlan } from './pages'
import type { Block } from './paper'
import { renderAsync } from '@resvg/resvg-js'
import sharp from 'sharp'
import { layPlan, toSheets, WIDTH } from './pages'
import { embedPictures } from './paper'
import { type } from './signs'

/** No JPEG is higher. */
const HIGHEST = 65_000
/** More large pictures don't fit. */
const MOST_LARGE = 300
const GROUND = '#f1f5fb'

/** Large pictures keep their shape, so it has to be known before anything has its place. */
async function shapesOf({ id: who, days }: LongPlan, gallery: Gallery) {
  const large = days.flatMap(day => day.componentList).flatMap(item => [item, ...item.link]).flatMap(({ value }) => value.type === 'bigImg' ? value.list.slice(0, 1) : [])
  const shapes = await Promise.all(large.slice(0, MOST_LARGE).map(async (address) => {
    const picture = await gallery.read(address, { width: WIDTH, height: 0, format: 'jpeg' }, { who })
    const { width = 4, height = 3 } = picture ? await sharp(picture).metadata() : {}
    return [address, height / width] as const
  }))
  return new Map(shapes)
}

async function render({ height, draw }: Block, width: number, embed: Parameters<typeof embedPictures>[1]) {
  const drawing = await embedPictures(draw(0, 0), embed)
  const sheet = await renderAsync(
    `<svg xmlns="http://www.w3.org/2000/svg" width="${WIDTH}" height="${height}" font-family="Noto Sans CJK SC"><rect width="100%" height="100%" fill="${GROUND}"/>${drawing}</svg>`,
    { font: type, fitTo: { mode: 'width', value: width } },
  )
  return { input: sheet.pixels, raw: { width: sheet.width, height: sheet.height, channels: 4 as const } }
}

/** The whole plan as one JPEG. It takes a processor for seconds and some hundred MB. */
export async function drawLong(plan: LongPlan, gallery: Gallery): Promise<Buffer> {
  const sheets = toSheets(layPlan(plan, await shapesOf(plan, gallery)))
  const whole = sheets.reduce((sum, { height }) => sum + height, 0)
  const width = Math.floor(WIDTH * Math.min(1, HIGHEST / whole))
  let height = 0
  const parts = []
  for (const sheet of sheets) {
    // Of plans that are drawn side by side, none waits for all pictures of another.
    const part = await render(sheet, width, (address, width, height) => gallery.embed(address, width, height, { who: plan.id }))
    parts.push({ ...part, left: 0, top: height })
    height += part.raw.height
  }
  return sharp({ create: { width, height, channels: 3, background: GROUND } }).composite(parts).jpeg({ quality: 90 }).toBuffer()
}
