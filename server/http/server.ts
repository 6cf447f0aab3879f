import type { FastifyError, FastifyInstance } from 'fastify'
import type { Database } from '../data/database'
import type { Listen } from '../data/database/calling'
import type { Settings } from '../settings'
import Fastify from 'fastify'
import { chatRoutes } from '../chat'
import { failureOf } from '../data/database/failure'
import { isUnreachable } from '../data/database/patience'
import { deskRoutes } from '../desk'
import { pictureRoutes } from '../pictures'
import { openGallery } from '../pictures/gallery'
import { posterRoutes } from '../posters'
import { storeRoutes } from '../uploads'
import { callAddress, callRoutes } from './calls'
import { readJsonBodies } from './jsonBody'
import { siteRoutes } from './site'

const messages: Record<number, string> = { 400: '请求格式错误', 404: '内容不存在', 413: '内容过大', 415: '请求格式错误', 507: '服务器空间已满，内容没有保存，请稍后再试' }

/** Codes of PostgreSQL and of the system for what is no fault of ours, and the status that says so. */
const faults: [RegExp, number][] = [
  // A value that its type or its index can't hold, such as a text with a zero byte.
  [/^(?:22|54)...$/, 400],
  // What the request speaks of was removed a moment ago.
  [/^23503$/, 404],
  // The disk is full.
  [/^(?:53100|ENOSPC|EDQUOT)$/, 507],
]
const faultOf = (code: unknown) => faults.find(([pattern]) => pattern.test(String(code)))?.[1]

/** As a proxy says it of a server that starts anew: for phones, that is a lost line and no refusal. */
const AWAY = 502

/** The whole server, not yet listening. */
export function buildServer(context: { db: Database, listen: Listen, settings: Settings }): FastifyInstance {
  const app = Fastify({
    bodyLimit: 256 * 1024,
    // A film may take as long as its line needs: silence alone ends a connection. The app itself waits no longer for an answer.
    requestTimeout: 0,
    connectionTimeout: 300_000,
    rewriteUrl: ({ url }) => callAddress(url),
    trustProxy: context.settings.trustedProxy || false,
    routerOptions: { maxParamLength: 500 },
  })

  app.setErrorHandler((error: FastifyError, request, reply) => {
    const failure = failureOf(error)
    const status = faultOf(failure.code) ?? error.statusCode ?? (isUnreachable(error) ? AWAY : 500)
    if (status >= 500)
      console.error(request.method, request.url.split('?')[0], failure.stack)
    return reply.code(status).send({ code: 0, msg: messages[status] ?? '服务器繁忙，请稍后再试', ...status >= 500 && { isPassing: true } })
  })

  app.setNotFoundHandler((_, reply) => reply.code(404).send({ code: 0, msg: messages[404] }))

  app.addHook('onRequest', (_, reply, done) => {
    reply.header('x-content-type-options', 'nosniff')
    done()
  })
  const gallery = openGallery(context.settings)
  readJsonBodies(app)
  callRoutes(app, context)
  chatRoutes(app, context)
  deskRoutes(app, context)
  app.register(pictureRoutes, { gallery })
  posterRoutes(app, { ...context, gallery })
  app.register(storeRoutes, { ...context, gallery })
  siteRoutes(app, context)
  return app
}
