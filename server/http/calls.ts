import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import type { ZodError } from 'zod'
import type { Database } from '../data/database'
import type { Settings } from '../settings'
import { calls } from '@contract/calls'
import { onlyReads } from '@contract/waiting'
import { handlers } from '../calls'
import { sessionOver } from '../calls/handler'
import { tooFast, writesTooMuch } from '../calls/pace'
import { sentOnce } from '../calls/sentOnce'
import { whoHolds } from '../data/access/tokens'
import { roomForRecords } from '../data/uploads/diskRoom'
import { forOthers } from '../settings'
import { stringify } from '../storedJson'
import { fewAtOnce, presence } from './asker'
import { inTurn, takeRoom } from './longBodies'
import { isFromThisMachine, networkOf } from './origin'
import { sendPacked } from './packed'

type Name = keyof typeof calls

const note = 512 * 1024
/** Plans and pasted notes travel whole, a look at all places of a plan names each of them, and a saved way has all its points. */
const sizes: { [name in Name]?: number } = {
  'plan/Plan editPlan': 10 * 1024 * 1024,
  'map.location.Collect userIsCommentList': 1024 * 1024,
  'Cache addData': 4 * 1024 * 1024,
  'ai/Journey aiPlan': note,
  'ai/Journey textToAiAuto': note,
  'tools/Xiaohongshu textToMap': note,
}

/** A map asks for all its ways at once, and a service outside takes its time for each. */
const WAYS: Name = 'task/Map aiFileTime'

/** "." and "/" are the same, letter case doesn't count, and an action that ends its controller too is named once. */
function keyOf(name: string) {
  const steps = name.toLowerCase().split(/[./ ]/).filter(Boolean)
  return steps.filter((step, i) => i < 2 || i < steps.length - 1 || step !== steps[i - 1]).join('/')
}

const countedAs = (name: Name) => name === 'plan/Plan editPlan' || name === 'Cache addData' ? 'plans' : 'records'

/** Calls come by many spellings, and each has one route. */
export function callAddress(url = '/'): string {
  const [, name, query = ''] = /^\/(?:api|shop)\/([^?]+)(\?.*)?$/.exec(url) ?? []
  return name ? `/api/${keyOf(name)}${query}` : url
}

function tokenOf({ headers, body }: FastifyRequest) {
  const token = headers.token || (body as { token?: unknown } | undefined)?.token
  return typeof token === 'string' ? token : ''
}

/** Of a request whose body is still to come; one that doesn't tell its length may have any. */
const lengthOf = ({ headers }: FastifyRequest) => Number(headers['content-length'] ?? (headers['transfer-encoding'] ? Infinity : 0))

/** What the contract has to say about it, in words for users, who may have followed a broken address; and the field's name, for whoever writes a client. */
function faultOf({ issues: [issue] }: ZodError) {
  const msg = /\p{Script=Han}/u.test(issue?.message ?? '') ? issue!.message : '找不到相关内容，请检查后重试'
  return { code: 0, msg, field: issue?.path.join('.') }
}

async function send(request: FastifyRequest, reply: FastifyReply, answer: unknown) {
  reply.header('cache-control', 'no-store').type('application/json; charset=utf-8')
  return sendPacked(request, reply, stringify(answer), 1)
}

/** Whose session is over is no stranger: what he is refused may be his own, and the app has him sign in again. */
const forFormerUser = (result: { code: number }) => result.code === 1 ? { ...result, isOver: true } : sessionOver

/** Every call of the contract, by its name: checked, judged by the token alone, answered with an envelope. */
export function callRoutes(app: FastifyInstance, { db, settings }: { db: Database, settings: Settings }) {
  const settingsForOthers = forOthers(settings)

  async function answer(name: Name, request: FastifyRequest, reply: FastifyReply, body = request.body) {
    const fields = calls[name].fields.safeParse(body ?? {})
    if (!fields.success)
      return send(request, reply, faultOf(fields.error))
    if (!onlyReads(name))
      await roomForRecords(settings)

    const token = tokenOf(request)
    const id = token ? await whoHolds(db, token) : undefined
    if (id && !onlyReads(name) && writesTooMuch(id, Number(request.headers['content-length'] ?? JSON.stringify(body ?? '').length), countedAs(name)))
      return send(request, reply, tooFast)
    const context = {
      db,
      settings: isFromThisMachine(request) ? settings : settingsForOthers,
      address: networkOf(request.ip),
      signal: presence(reply),
      me: id ? { id, token } : undefined,
      isOver: !id && token !== '',
    }
    async function work() {
      // The schema of this very call has just checked the fields.
      const result = await sentOnce(name, context, body, fields.data, context => handlers[name](context, fields.data as never))
      return send(request, reply, context.isOver && !name.startsWith('user/Login') ? forFormerUser(result) : result)
    }
    // A long body has its turn already: whoever held it while he waits for himself would keep everybody else's plans waiting.
    const isLong = typeof request.body === 'function'
    return name === WAYS || isLong ? work() : fewAtOnce({ who: id ?? context.address }, work)
  }

  /** Large bodies are read for users alone, and while there is room: nobody else can have the server busy with them. */
  const knowSender = (most: number) => async (request: FastifyRequest, reply: FastifyReply) => {
    const length = lengthOf(request)
    if (length <= app.initialConfig.bodyLimit!)
      return
    const userId = await whoHolds(db, tokenOf(request))
    if (!userId)
      return send(request, reply, { code: 401, msg: '请先登录' })
    // Without a record, the app takes it for a lost line, and sends it again by itself.
    if (!takeRoom(userId, Math.min(length, most), request, reply))
      return reply.code(503).send()
  }

  async function answerInTurn(name: Name, request: FastifyRequest, reply: FastifyReply) {
    const { body: read } = request
    if (typeof read !== 'function')
      return answer(name, request, reply)
    const userId = await whoHolds(db, tokenOf(request))
    return inTurn({ who: userId ?? '' }, async () => answer(name, request, reply, read()))
  }

  for (const name of Object.keys(calls) as Name[]) {
    const size = sizes[name]
    app.post(`/api/${keyOf(name)}`, size ? { bodyLimit: size, onRequest: knowSender(size) } : {}, (request, reply) => answerInTurn(name, request, reply))
  }
  app.post('/api/*', (_, reply) => reply.code(404).send({ code: 0, msg: '暂未开放' }))
}
