/*
 * Two routes answer with pictures to send around. The poster route looks up a shared thing by kind
 * and id, has its pictures embedded, and lets `drawPoster` build an SVG anew for each request. The
 * long one first settles who asks and whether he may read the plan, then hands the plan and its
 * content to `drawLong` for a JPEG. Both put a link to the matching share page into the picture's
 * code.
 */
import type { FastifyInstance } from 'fastify'
import type { Database } from '../data/database'
import type { SharedKind } from '../data/shared'
import type { Gallery } from '../pictures/gallery'
import type { Settings } from '../settings'
import { whoHolds } from '../data/access/tokens'
import { readContent } from '../data/plans/content'
import { showEmbedded } from '../data/plans/embedded'
import { readPlan } from '../data/plans/plans'
import { isSharedKind, readShared } from '../data/shared'
import { askerOf } from '../http/asker'
import { siteOf } from '../http/origin'
import { pictures } from '../pictures/urls'
import { COVER, drawPoster } from './draw'
import { longPictures } from './long'

const hints: Record<SharedKind, string> = {
  plan: '扫码查看计划',
  square: '扫码查看笔记',
  user: '扫码查看主页',
}

/** Posters of plans, posts and users, drawn when somebody looks at them. */
export function posterRoutes(app: FastifyInstance, { db, gallery, settings }: { db: Database, gallery: Gallery, settings: Settings }) {
  app.get<{ Params: { kind: string, id: string }, Querystring: { code?: string } }>('/share/poster/:kind/:id.svg', async (request, reply) => {
    const { params, query } = request
    const { kind } = params
    const id = Number(params.id)
    // An unknown kind never reaches the database. The check is repeated below so that the
    // compiler, too, knows `kind` as a key of `hints`.
    const thing = isSharedKind(kind) ? await readShared(db, kind, id) : undefined
    if (!thing || !isSharedKind(kind))
      return reply.callNotFound()
    const asker = askerOf(request, reply)
    // The address stands inside the picture, so a parameter `code` shows the number by merely
    // being there: `?code=` is enough, whatever its value.
    const poster = await drawPoster({
      ...thing,
      // Nobody knows what a film without a cover shows.
      picture: await gallery.embed(thing.picture || (thing.isFilm ? '' : pictures.scene(`${kind}${id}`)), COVER.width, COVER.height, asker),
      author: { nickname: thing.author.nickname, avatar: await gallery.embed(thing.author.avatar, 80, 80, asker) },
      link: `${siteOf(request, settings)}/share/${kind}.php?id=${id}`,
      hint: hints[kind],
      code: 'code' in query ? id : undefined,
    })
    return reply.type('image/svg+xml').header('cache-control', 'no-cache').send(poster)
  })

  // Made once for all requests: they share one line with two places. Made per request, each would
  // have a line of its own and nobody would wait.
  const drawLong = longPictures(settings)

  /** The whole plan as one picture, for whoever may read it. */
  app.get<{ Querystring: { planId?: string } }>('/api/poster/getplanlongimg', async (request, reply) => {
    const { query, headers: { token } } = request
    const id = Number(query.planId)
    const me = typeof token === 'string' && token ? await whoHolds(db, token) : undefined
    // A missing or unreadable number becomes NaN, fails both comparisons and ends as not found,
    // without a query.
    const stored = id > 0 && id < 2 ** 31 ? await readPlan(db, me, id) : undefined
    if (!stored)
      return reply.callNotFound()
    // Stands before the content is read, so a refused reader costs no further work.
    if (!stored.mayRead)
      return reply.code(403).send({ code: 0, msg: '该计划未公开' })
    const { plan: { name, note, image, day, itemCount, cities, version }, author: { nickname, avatar } } = stored
    // It is sent around: what stands there of other plans is what everybody sees of them.
    const content = await showEmbedded(db, undefined, await readContent(db, id, version))
    const picture = await drawLong({
      id,
      name,
      note,
      image,
      facts: [`${day}天`, `${itemCount}个规划`, ...cities.slice(0, 3)],
      author: { nickname, avatar },
    }, content, `${siteOf(request, settings)}/share/plan.php?id=${id}`, askerOf(request, reply, me))
    return reply.type('image/jpeg').header('cache-control', 'private, no-cache').send(picture)
  })
}
