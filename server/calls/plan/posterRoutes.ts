import type { FastifyInstance } from 'fastify'
import type { Database } from '../../data/database'
import { readPlan } from '../../data/plans'
import { drawPoster } from './poster'

/** A drawn or uploaded picture, in this size, as a data URL; other addresses are left out. */
async function embedded(app: FastifyInstance, address: string, w: number, h: number): Promise<string> {
  if (!/^\/(?:pictures|store)\//.test(address))
    return ''
  const picture = await app.inject({ url: `${address}${address.includes('?') ? '&' : '?'}w=${w}&h=${h}` })
  const type = String(picture.headers['content-type'])
  return picture.statusCode === 200 && type.startsWith('image/') ? `data:${type};base64,${picture.rawPayload.toString('base64')}` : ''
}

/** Posters of plans. They show what a locked plan's preview shows, so everybody may see them; private plans have none. */
export function posterRoutes(app: FastifyInstance, { db }: { db: Database }) {
  app.get<{ Params: { id: number }, Querystring: { code?: string } }>('/share/poster/plan/:id.svg', async (request, reply) => {
    const id = Number(request.params.id)
    const stored = id > 0 && id < 2 ** 31 ? await readPlan(db, undefined, id) : undefined
    if (!stored || stored.plan.showStatus === 'self')
      return reply.callNotFound()
    const { plan, author } = stored
    const poster = await drawPoster({
      id,
      name: plan.name,
      note: stored.mayRead ? plan.note : '',
      facts: stored.mayRead ? `${plan.day}天 · ${plan.itemCount}个规划` : '',
      author: author.nickname,
      cover: await embedded(app, plan.image, 750, 640),
      avatar: await embedded(app, author.avatar, 64, 64),
      link: `${request.protocol}://${request.host}/share/plan.php?id=${id}`,
      withCode: 'code' in request.query,
    })
    return reply.type('image/svg+xml').header('cache-control', 'no-cache').send(poster)
  })
}
