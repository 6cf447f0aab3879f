import type { FastifyInstance } from 'fastify'
import type { Database } from '../data/database'
import type { SharedKind } from '../data/shared'
import { isSharedKind, readShared } from '../data/shared'
import { pictures } from '../pictures/urls'
import { COVER, drawPoster } from './draw'

const hints: Record<SharedKind, string> = {
  plan: '扫码查看计划',
  square: '扫码查看笔记',
  user: '扫码查看主页',
}

/** A file above this size would burden whoever opens the poster. */
const LARGEST = 10 * 1024 * 1024

/** A drawn or uploaded picture, in this size, as a data URL; other addresses are left out, however they are written. */
async function embedded(app: FastifyInstance, address: string, w: number, h: number): Promise<string> {
  const own = 'http://own'
  if (!URL.canParse(address, own))
    return ''
  const { origin, pathname, searchParams } = new URL(address, own)
  const isFile = pathname.startsWith('/store/')
  if (origin !== own || !(isFile || pathname.startsWith('/pictures/')))
    return ''
  if (isFile && Number((await app.inject({ method: 'HEAD', url: pathname })).headers['content-length']) > LARGEST)
    return ''
  const picture = await app.inject({ url: pathname, query: { ...Object.fromEntries(searchParams), w: String(w), h: String(h) } })
  const type = String(picture.headers['content-type'])
  return picture.statusCode === 200 && type.startsWith('image/') ? `data:${type};base64,${picture.rawPayload.toString('base64')}` : ''
}

/** Posters of plans, posts and users, drawn when somebody looks at them. */
export function posterRoutes(app: FastifyInstance, { db }: { db: Database }) {
  app.get<{ Params: { kind: string, id: string }, Querystring: { code?: string } }>('/share/poster/:kind/:id.svg', async ({ params, query, protocol, host }, reply) => {
    const { kind } = params
    const id = Number(params.id)
    const thing = isSharedKind(kind) ? await readShared(db, kind, id) : undefined
    if (!thing || !isSharedKind(kind))
      return reply.callNotFound()
    const poster = await drawPoster({
      ...thing,
      picture: await embedded(app, thing.picture || pictures.scene(`${kind}${id}`), COVER.width, COVER.height),
      author: { nickname: thing.author.nickname, avatar: await embedded(app, thing.author.avatar, 80, 80) },
      link: `${protocol}://${host}/share/${kind}.php?id=${id}`,
      hint: hints[kind],
      code: 'code' in query ? id : undefined,
    })
    return reply.type('image/svg+xml').header('cache-control', 'no-cache').send(poster)
  })
}
