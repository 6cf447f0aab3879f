export type Point = readonly [x: number, y: number]
/** A colour, or a colour with its opacity. */
type Stop = string | readonly [colour: string, opacity: number]

/** Short numbers keep a picture small: only short lengths need their decimal at the sizes it is shown in. */
export const n = (value: number) => String(Math.abs(value) < 9 ? Math.round(value * 10) / 10 : Math.round(value))
export const at = (x: number, y: number) => y < 0 && n(y) !== '0' ? n(x) + n(y) : `${n(x)} ${n(y)}`

export function polygon(points: readonly Point[]) {
  return `M${points.map(([x, y]) => at(x, y)).join(' ').replaceAll(' -', '-')}z`
}

/** A soft curve along the points, without a start of its own, to be joined to other parts of a path. */
export function curve(points: readonly Point[]) {
  let path = ''
  for (let i = 1; i < points.length - 1; i++) {
    const [x, y] = points[i]!
    const [nextX, nextY] = points[i + 1]!
    const last = i === points.length - 2
    path += `Q${at(x, y)} ${last ? at(nextX, nextY) : at((x + nextX) / 2, (y + nextY) / 2)}`
  }
  return path
}

export const dot = (x: number, y: number, r: number) => `M${at(x - r, y)}a${n(r)} ${n(r)} 0 1 0 ${n(2 * r)} 0a${n(r)} ${n(r)} 0 1 0 ${n(-2 * r)} 0`
export const box = (x: number, y: number, width: number, height: number) => `M${at(x, y)}h${n(width)}v${n(height)}h${n(-width)}`

export interface Place {
  x: number
  y: number
  /** In degrees. */
  turn?: number
  scale?: number
}

interface Look {
  opacity?: number
  stroke?: string
  width?: number
  /** For shapes with a hole. */
  rule?: 'evenodd'
}

const faint = (opacity = 1) => opacity === 1 ? '' : ` opacity="${Math.round(opacity * 100) / 100}"`

export interface Frame {
  /** Width by height. */
  aspect: number
  /** How far one sees from the centre, at least, to each side. */
  reach?: number
  /** What is left free at the left, for a title: the motif then stands right of the middle. */
  room?: number
}

/**
 * A picture being drawn. The origin is its centre, and the square around it is always in sight:
 * what a wider or taller picture has more is only more of the surroundings.
 */
export class Canvas {
  readonly left: number
  readonly right: number
  readonly bottom: number
  private readonly gradients = new Map<string, string>()
  private body = ''
  private stamps = ''
  private groups = 0

  constructor({ aspect, reach = 300, room = 0 }: Frame) {
    this.right = (aspect > 1 ? reach * aspect : reach) - room / 2
    this.left = -this.right - room
    this.bottom = aspect > 1 ? reach : reach / aspect
  }

  get width() { return this.right - this.left }
  get top() { return -this.bottom }

  /** Top to bottom of the shape that is filled with it. */
  down(...stops: Stop[]) { return this.gradient('linearGradient', ' x2="0" y2="1"', stops) }
  across(...stops: Stop[]) { return this.gradient('linearGradient', '', stops) }
  round(...stops: Stop[]) { return this.gradient('radialGradient', '', stops) }

  private gradient(tag: string, direction: string, stops: Stop[]) {
    const marks = stops.map((stop, i) => {
      const [colour, opacity] = typeof stop === 'string' ? [stop, 1] : stop
      const offset = i === 0 ? '' : ` offset="${n(i / (stops.length - 1) * 100)}%"`
      return `<stop${offset} stop-color="${colour}"${opacity === 1 ? '' : ` stop-opacity="${opacity}"`}/>`
    }).join('')
    const key = `${direction}>${marks}</${tag}>`
    let id = this.gradients.get(`<${tag}${key}`)
    if (!id)
      this.gradients.set(`<${tag}${key}`, id = `g${this.gradients.size}`)
    return `url(#${id})`
  }

  path(d: string, fill: string, { opacity, stroke, width, rule }: Look = {}) {
    if (d)
      this.body += `<path d="${d}" fill="${fill}"${faint(opacity)}${rule ? ` fill-rule="${rule}"` : ''}${stroke ? ` stroke="${stroke}" stroke-width="${n(width ?? 1)}"` : ''}/>`
  }

  /** A line with round ends; a piece of no length ("h0") is a dot. */
  line(d: string, stroke: string, width: number, opacity?: number) {
    this.path(d, 'none', { stroke, width, opacity })
  }

  circle(x: number, y: number, r: number, fill: string, opacity?: number) {
    this.body += `<circle cx="${n(x)}" cy="${n(y)}" r="${n(r)}" fill="${fill}"${faint(opacity)}/>`
  }

  ellipse(x: number, y: number, rx: number, ry: number, fill: string, opacity?: number) {
    this.body += `<ellipse cx="${n(x)}" cy="${n(y)}" rx="${n(rx)}" ry="${n(ry)}" fill="${fill}"${faint(opacity)}/>`
  }

  /** White words, as a phone writes them. */
  words(x: number, y: number, size: number, text: string, weight = 400) {
    if (!text)
      return
    const safe = text.replace(/[&<>]/g, sign => `&#${sign.charCodeAt(0)};`)
    this.body += `<text x="${n(x)}" y="${n(y)}" fill="#fff" font-family="PingFang SC,HarmonyOS Sans SC,MiSans,Noto Sans SC,Noto Sans CJK SC,Microsoft YaHei,sans-serif" font-size="${n(size)}" font-weight="${weight}">${safe}</text>`
  }

  /** From edge to edge. */
  band(top: number, bottom: number, fill: string, opacity?: number) {
    this.path(box(this.left, top, this.width, bottom - top), fill, { opacity })
  }

  placed(x: number, y: number, { scale = 1, turn = 0, flip = false }, draw: () => void) {
    this.body += `<g transform="translate(${at(x, y)})${turn ? `rotate(${n(turn)})` : ''}scale(${Math.round(scale * (flip ? -100 : 100)) / 100} ${Math.round(scale * 100) / 100})">`
    draw()
    this.body += '</g>'
  }

  /** Draws one thing at many places. */
  stamped(places: readonly Place[], draw: () => void) {
    const id = `m${this.groups++}`
    const before = this.body
    this.body = ''
    draw()
    this.stamps += `<g id="${id}">${this.body}</g>`
    this.body = before
    for (const { x, y, turn = 0, scale = 1 } of places)
      this.body += `<use href="#${id}" transform="translate(${at(x, y)})${turn ? `rotate(${Math.round(turn)})` : ''}${scale === 1 ? '' : `scale(${Math.round(scale * 100) / 100})`}"/>`
  }

  /** Draws something that stands at a shore; the answer draws its mirror image once the water is there. */
  mirrored(shore: number, draw: () => void) {
    const id = `m${this.groups++}`
    this.body += `<g id="${id}">`
    draw()
    this.body += '</g>'
    return (opacity: number) => {
      this.body += `<use href="#${id}" transform="matrix(1 0 0 -1 0 ${n(shore * 2)})" opacity="${opacity}"/>`
    }
  }

  toString() {
    const defs = [...this.gradients].map(([text, id]) => text.replace(/^<\w+/, tag => `${tag} id="${id}"`)).join('')
    const view = [this.left, this.top, this.width, this.bottom * 2].map(n).join(' ')
    return `<svg xmlns="http://www.w3.org/2000/svg" viewBox="${view}" width="${n(this.width)}" height="${n(this.bottom * 2)}" stroke-linecap="round" stroke-linejoin="round"><defs>${defs}${this.stamps}</defs>${this.body}</svg>`
  }
}
