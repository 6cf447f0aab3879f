import type { FastifyRequest } from 'fastify'
import type { Settings } from '../settings'
import { addressesOf } from '../addresses'
import { forOthers } from '../settings'

const ownNames = new Set(['localhost', '127.0.0.1', '[::1]'])
const ownAddresses = new Set(['127.0.0.1', '::1', '::ffff:127.0.0.1'])

/** What proxies add to a request that they pass on. */
const traces = ['x-forwarded-for', 'x-forwarded-host', 'x-forwarded-proto', 'x-real-ip', 'forwarded', 'via']

const nameOf = (host = '') => host.replace(/^\w+:\/\//, '').replace(/:\d+$/, '')

/** Whether a program on this very machine asks, and no proxy for somebody else. It may have to use the address by which others find the machine. */
export function isFromBeside({ headers, raw }: FastifyRequest): boolean {
  const { remoteAddress = '', localAddress } = raw.socket
  return (ownAddresses.has(remoteAddress) || remoteAddress === localAddress)
    && !traces.some(name => name in headers)
    // Some proxies add nothing, but speak the old protocol, which no browser does.
    && raw.httpVersion !== '1.0'
}

/** Whether a request comes from a browser on this very machine: not through a proxy, and by no other name of the machine. */
export function isFromThisMachine(request: FastifyRequest): boolean {
  const { headers, raw } = request
  return isFromBeside(request)
    && ownAddresses.has(raw.socket.remoteAddress ?? '')
    && ownNames.has(nameOf(headers.host))
    && (!headers.origin || ownNames.has(nameOf(headers.origin)))
}

/** Where others find what a request is about: whoever sits at the server itself calls it by a name that leads nowhere from elsewhere. */
export function siteOf(request: FastifyRequest, settings: Settings): string {
  const [site] = addressesOf(isFromThisMachine(request) ? settings : forOthers(settings))
  return site ?? `${request.protocol}://${request.host}`
}

let isTold = false

/** Whether a socket is asked for by a page of this very site, under the name that the reader knows, or by no page at all. */
export function isFromOwnPage({ headers }: FastifyRequest): boolean {
  const from = headers.origin?.replace(/^\w+:\/\//, '')
  const isOwn = !from || [headers.host, headers['x-forwarded-host']].includes(from)
  if (!isOwn && !isTold) {
    isTold = true
    const [page, asked] = [from, headers.host].map(name => JSON.stringify(name).slice(0, 100))
    console.warn(`A page of ${page} asked for a line to chat at ${asked}, and got none, as other sites do. If it is this app, the proxy in front has to pass on the header Host: the README has its settings.`)
  }
  return isOwn
}

/** Who counts as one when tries are counted: an address, or the network that a household has of the newer ones. Whoever has hung up by then may have none. */
export function networkOf(address = ''): string {
  const old = /(?:\d+\.){3}\d+$/.exec(address)
  if (old || !address.includes(':'))
    return old?.[0] ?? address
  const [start = '', end = ''] = address.split('::')
  const [first, last] = [start, end].map(part => part.split(':').filter(Boolean)) as [string[], string[]]
  const groups = [...first, ...Array.from({ length: 8 - first.length - last.length }, () => '0'), ...last]
  return groups.slice(0, 4).join(':')
}
