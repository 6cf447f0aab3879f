import { Buffer } from 'node:buffer'
import { escaped, widthOf, wrap } from '../draw'
import { unknown } from './signs'

/** A piece of a drawing that knows its height, for a place that is found later. */
export interface Block {
  height: number
  draw: (x: number, y: number) => string
}

interface Type { size?: number, bold?: boolean, colour?: string, align?: 'left' | 'center' | 'right', most?: number }

const LEADING = 1.55

/** A text in lines of this width; its own breaks stay. */
export function text(words: string, width: number, { size = 28, bold = false, colour = '#303133', align = 'left', most = 400 }: Type = {}): Block {
  const rows = words.replace(unknown, '').trim().split('\n').flatMap(line => wrap(line, width / size, most)).slice(0, most)
  const anchor = { left: ['start', 0], center: ['middle', width / 2], right: ['end', width] } as const
  const [edge, offset] = anchor[align] ?? anchor.left
  const style = `font-size="${size}" fill="${escaped(colour)}" text-anchor="${edge}"${bold ? ' font-weight="700"' : ''}`
  return {
    height: rows[0] || rows.length > 1 ? Math.ceil(rows.length * size * LEADING) : 0,
    draw: (x, y) => rows.map((row, i) => row && `<text x="${x + offset}" y="${y + (i + 0.76) * size * LEADING}" ${style}>${escaped(row)}</text>`).join(''),
  }
}

/** One under the other; empty ones take no room. */
export function column(blocks: Block[], gap = 16): Block {
  const shown = blocks.filter(block => block.height > 0)
  return {
    height: shown.reduce((height, block) => height + block.height, gap * Math.max(0, shown.length - 1)),
    draw(x, y) {
      let top = y
      return shown.map((block) => {
        const drawn = block.draw(x, top)
        top += block.height + gap
        return drawn
      }).join('')
    },
  }
}

/** Side by side, each so wide. */
export function row(parts: [width: number, block: Block][], gap = 20): Block {
  return {
    height: Math.max(0, ...parts.map(([, block]) => block.height)),
    draw(x, y) {
      let left = x
      return parts.map(([width, block]) => {
        const drawn = block.draw(left, y)
        left += width + gap
        return drawn
      }).join('')
    },
  }
}

/** Rows of equal cells. */
export function grid(cells: Block[], columns: number, width: number, gap = 14): Block {
  const cell = (width - gap * (columns - 1)) / columns
  const rows = Array.from({ length: Math.ceil(cells.length / columns) }, (_, i) => cells.slice(i * columns, (i + 1) * columns))
  return column(rows.map(blocks => row(blocks.map(block => [cell, block]), gap)), gap)
}

/** A block on a ground of its own; the block is `padding` narrower at both sides. */
export function card(block: Block, width: number, { fill = '#fff', padding = 24, radius = 26 } = {}): Block {
  return {
    height: block.height && block.height + 2 * padding,
    draw: (x, y) => `<rect x="${x}" y="${y}" width="${width}" height="${block.height + 2 * padding}" rx="${radius}" fill="${escaped(fill)}"/>${block.draw(x + padding, y + padding)}`,
  }
}

const placeholder = /<image x="[-\d.]+" y="[-\d.]+" width="([\d.]+)" height="([\d.]+)"[^>]* href="([\w-]+)"\/>/g

/** Puts the pictures themselves in the places of their addresses; what `read` doesn't find stays an empty frame. */
export async function embedPictures(drawing: string, read: (address: string, width: number, height: number) => Promise<string>): Promise<string> {
  const found = await Promise.all([...drawing.matchAll(placeholder)].map(async ([tag, width, height, code]) => {
    const data = await read(Buffer.from(code!, 'base64url').toString(), Math.ceil(Number(width)), Math.ceil(Number(height)))
    return data && tag.replace(/href="[\w-]+"/, () => `href="${data}"`)
  }))
  return drawing.replace(placeholder, () => found.shift() ?? '')
}

/** The address stands in the drawing until `embedPictures`. */
export function picture(address: string, width: number, height: number, radius = 18): Block {
  return {
    height,
    draw(x, y) {
      const id = `p${Math.round(x)}-${Math.round(y)}`
      const shape = `x="${x}" y="${y}" width="${width}" height="${height}"`
      return `<clipPath id="${id}"><rect ${shape} rx="${radius}"/></clipPath><rect ${shape} rx="${radius}" fill="#e6ecf5"/>${
        address && `<image ${shape} preserveAspectRatio="xMidYMid slice" clip-path="url(#${id})" href="${Buffer.from(address).toString('base64url')}"/>`}`
    },
  }
}

/** Labels in a line, as many as fit. */
export function labels(words: string[], width: number, { fill = '#e8f1ff', colour = '#246afd', size = 22 } = {}): Block {
  const shown = words.map(word => word.replace(unknown, '').trim()).filter(Boolean)
  return {
    height: shown.length && size + 18,
    draw(x, y) {
      let left = x
      return shown.map((word) => {
        const own = widthOf(word) * size + 28
        if (left + own > x + width)
          return ''
        const label = `<rect x="${left}" y="${y}" width="${own}" height="${size + 18}" rx="10" fill="${fill}"/><text x="${left + own / 2}" y="${y + size + 5}" font-size="${size}" fill="${colour}" text-anchor="middle">${escaped(word)}</text>`
        left += own + 12
        return label
      }).join('')
    },
  }
}
