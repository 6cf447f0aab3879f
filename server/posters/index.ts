import type { FastifyInstance } from 'fastify'
import type { Database } from '../data/database'
import type { SharedKind } from '../data/shared'
import type { Gallery } from '../pictures/gallery'
import { isSharedKind, readShared } from '../data/shared'
import { pictures } from '../pictures/urls'
import { COVER, drawPoster } from './draw'

const hints: Record<SharedKind, string> = {
  plan: '扫码查看计划',
  square: '扫码查看笔记',
  user: '扫码查看主页',
}

/** Posters of plans, posts and users, drawn when somebody looks at them. */
export function posterRoutes(app: FastifyInstance, { db, gallery }: { db: Database, gallery: Gallery }) {
  /** As a data URL: a poster is one file. Addresses that aren't ours are left out. */
  async function embedded(address: string, width: number, height: number): Promise<string> {
    const picture = await gallery.read(address, { width, height, format: 'jpeg' })
    return picture ? `data:image/jpeg;base64,${picture.toString('base64')}` : ''
  }

  app.get<{ Params: { kind: string, id: string }, Querystring: { code?: string } }>('/share/poster/:kind/:id.svg', async ({ params, query, protocol, host }, reply) => {
    const { kind } = params
    const id = Number(params.id)
    const thing = isSharedKind(kind) ? await readShared(db, kind, id) : undefined
    if (!thing || !isSharedKind(kind))
      return reply.callNotFound()
    const poster = await drawPoster({
      ...thing,
      picture: await embedded(thing.picture || pictures.scene(`${kind}${id}`), COVER.width, COVER.height),
      author: { nickname: thing.author.nickname, avatar: await embedded(thing.author.avatar, 80, 80) },
      link: `${protocol}://${host}/share/${kind}.php?id=${id}`,
      hint: hints[kind],
      code: 'code' in query ? id : undefined,
    })
    return reply.type('image/svg+xml').header('cache-control', 'no-cache').send(poster)
  })
}
