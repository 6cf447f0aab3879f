import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { Database } from '../data/database'
import type { Settings } from '../settings'
import { calls } from '@contract/calls'
import { handlers } from '../calls'
import { whoHolds } from '../data/access/tokens'
import { stringify } from '../storedJson'
import { sendPacked } from './packed'

type Name = keyof typeof calls

/** "." and "/" are the same, letter case doesn't count, and an action that ends its controller too is named once. */
function keyOf(name: string) {
  const steps = name.toLowerCase().split(/[./ ]/).filter(Boolean)
  return steps.filter((step, i) => i < 2 || i < steps.length - 1 || step !== steps[i - 1]).join('/')
}

const names = new Map(Object.keys(calls).map(name => [keyOf(name), name as Name]))

function tokenOf({ headers, body }: FastifyRequest) {
  const token = headers.token || (body as { token?: unknown } | undefined)?.token
  return typeof token === 'string' ? token : ''
}

async function send(request: FastifyRequest, reply: FastifyReply, answer: unknown) {
  reply.header('cache-control', 'no-store').type('application/json; charset=utf-8')
  return sendPacked(request, reply, stringify(answer), 1)
}

/** Every call of the contract, by its name: checked, judged by the token alone, answered with an envelope. */
export function callRoutes(app: FastifyInstance, { db, settings }: { db: Database, settings: Settings }) {
  async function answer(request: FastifyRequest<{ Params: { '*': string } }>, reply: FastifyReply) {
    const name = names.get(keyOf(request.params['*']))
    const handler = name && handlers[name]
    if (!handler)
      return reply.code(404).send({ code: 0, msg: '暂未开放' })

    const fields = calls[name].fields.safeParse(request.body ?? {})
    if (!fields.success)
      return send(request, reply, { code: 0, msg: `参数错误：${fields.error.issues[0]?.path.join('.')}` })

    const token = tokenOf(request)
    const id = token ? await whoHolds(db, token) : undefined
    const context = { db, settings, address: request.ip, me: id ? { id, token } : undefined }
    // The schema of this very call has just checked the fields.
    return send(request, reply, await handler(context, fields.data as never))
  }

  app.post('/api/*', answer)
  app.post('/shop/*', answer)
}
