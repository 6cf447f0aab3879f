import type { IncomingMessage } from 'node:http'
import type { LookupFunction } from 'node:net'
import { Buffer } from 'node:buffer'
import { lookup } from 'node:dns'
import { get as getHttp } from 'node:http'
import { get as getHttps } from 'node:https'
import { isIP } from 'node:net'
import ipaddr from 'ipaddr.js'

const MOST = 3_000_000
const LONGEST = 10_000
const MOST_HOPS = 4
const LONGEST_TEXT = 100_000

/** An old way to write the addresses of version 4, which says nothing of whose they are. */
const compatible = ipaddr.IPv6.parseCIDR('::/96')

/** Not this machine, its neighbours, nor what is nobody's or leads on to another address. */
export function isPublic(address: string): boolean {
  const found = isIP(address) ? ipaddr.process(address) : undefined
  return found?.range() === 'unicast' && !(found.kind() === 'ipv6' && found.match(compatible))
}

/** Resolves a name for the connection itself, so that nobody can answer otherwise in between. */
const publicLookup: LookupFunction = (host, options, answer) => {
  lookup(host, { ...options, all: true }, (error, addresses) => {
    const open = addresses?.filter(({ address }) => isPublic(address)) ?? []
    if (error || !open.length)
      answer(error ?? new Error('Not a public address'), [])
    else if (options.all)
      answer(null, open)
    else
      answer(null, open[0]!.address, open[0]!.family)
  })
}

/** The first link in what people paste from other apps. */
export function linkIn(text: string): URL | undefined {
  const [link] = text.match(/https?:\/\/[\w!#$%&'*+,./:;=?@~-]+/i) ?? []
  const url = link && URL.canParse(link) ? new URL(link) : undefined
  return url && !(isIP(url.hostname.replace(/[[\]]/g, '')) && !isPublic(url.hostname.replace(/[[\]]/g, ''))) ? url : undefined
}

function request(url: URL): Promise<IncomingMessage> {
  return new Promise((resolve, reject) => {
    const headers = { 'user-agent': 'Mozilla/5.0 (compatible; Lumatra)', 'accept': 'text/html,text/plain', 'accept-encoding': 'identity', 'accept-language': 'zh-CN' }
    const get = url.protocol === 'https:' ? getHttps : getHttp
    get(url, { lookup: publicLookup, headers, timeout: LONGEST, signal: AbortSignal.timeout(LONGEST) }, resolve).on('error', reject)
  })
}

async function readBody(reply: IncomingMessage): Promise<string> {
  const parts: Buffer[] = []
  let size = 0
  for await (const part of reply as AsyncIterable<Buffer>) {
    size += part.length
    parts.push(part)
    if (size > MOST)
      break
  }
  return Buffer.concat(parts).toString('utf8')
}

/** The text of a public page on the web; nothing where it can't be read. */
export async function readPage(link: URL): Promise<{ title: string, text: string } | undefined> {
  try {
    for (let url = link, hops = 0; hops < MOST_HOPS; hops++) {
      const reply = await request(url)
      const { location } = reply.headers
      if (location && reply.statusCode! >= 300 && reply.statusCode! < 400) {
        reply.destroy()
        const next = linkIn(new URL(location, url).href)
        if (!next)
          break
        url = next
        continue
      }
      if (reply.statusCode !== 200 || !/text|html/.test(reply.headers['content-type'] ?? 'text')) {
        reply.destroy()
        break
      }
      return pageText(await readBody(reply))
    }
  }
  catch {
    // It says the same whatever went wrong on the way.
  }
  return undefined
}

const entities: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"', apos: '\'', nbsp: ' ' }
function plain(html: string): string {
  return html.replace(/&(?:#(\d{1,7})|#x([\da-f]{1,6})|(\w{2,5}));/gi, (whole, decimal, hex, name) => {
    const code = decimal ? Number(decimal) : hex ? Number.parseInt(hex, 16) : undefined
    return code === undefined ? entities[name.toLowerCase()] ?? whole : code < 0x110000 ? String.fromCodePoint(code) : ''
  })
}

/** What a page says of itself, and what it shows. */
export function pageText(page: string): { title: string, text: string } {
  // With this, every tag has an end: without one, it would be looked for through the whole rest, again and again.
  const html = `${page}<>`
  const meta = (name: string) => {
    const tag = html.match(/<meta\s[^>]*>/gi)?.find(tag => new RegExp(`(?:name|property)=["']?${name}["'\\s>]`, 'i').test(tag))
    return plain(tag?.match(/content="([^"]*)"|content='([^']*)'/i)?.slice(1).find(Boolean) ?? '')
  }
  const title = meta('og:title') || plain(html.match(/<title[^>]*>([^<]*)/i)?.[1] ?? '')
  const body = html
    .replace(/<(script|style|noscript|svg|template)\b[\s\S]*?(?:<\/\1\s*>|$)/gi, ' ')
    .replace(/<(?:br|\/p|\/div|\/li|\/h\d|\/tr)\b[^>]*>/gi, '\n')
    .replace(/<[^>]*>/g, ' ')
  const lines = plain(body).slice(0, 5 * LONGEST_TEXT).split('\n').map(line => line.replace(/\s+/g, ' ').trim()).filter(Boolean)
  const told = meta('og:description') || meta('description')
  // Pages that draw themselves in the browser carry their words in the description alone.
  return { title: title.trim(), text: [title, lines.join('\n').length > told.length ? '' : told, ...lines].filter(Boolean).join('\n').slice(0, LONGEST_TEXT) }
}
