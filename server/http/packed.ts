import type { FastifyReply, FastifyRequest } from 'fastify'
import type { Buffer } from 'node:buffer'
import { promisify } from 'node:util'
import { gzip } from 'node:zlib'

const compress = promisify(gzip)
/** What fits into one packet gains nothing. */
const packet = 1400

/** Sends a text, compressed where that helps and the reader can take it. */
export async function sendPacked({ headers }: FastifyRequest, reply: FastifyReply, text: string | Buffer, level = 6) {
  if (text.length < packet || !/\bgzip\b/.test(String(headers['accept-encoding'])))
    return reply.send(text)
  return reply.header('content-encoding', 'gzip').header('vary', 'accept-encoding').send(await compress(text, { level }))
}
