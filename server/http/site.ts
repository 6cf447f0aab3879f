import type { FastifyInstance, FastifyRequest } from 'fastify'
import type { Database } from '../data/database'
import type { SharedKind } from '../data/shared'
import type { Settings } from '../settings'
import files from '@fastify/static'
import { isSharedKind } from '../data/shared'
import { fewAtOnce } from './asker'
import { ownBuilds, useBuild } from './builds.mjs'
import { pageDocuments } from './documents'
import { firstAnswers } from './firstAnswers'
import { linkCard } from './linkCard'
import { networkOf } from './origin'
import { sendPacked } from './packed'
import { contentPolicy } from './policy'

const home = '/pages/index/index'

/** Where the addresses on shared cards lead in the app. */
const shared: Record<SharedKind, string> = {
  plan: '/pages/travels/info',
  user: '/pages/public/userPage',
  square: '/pages/square/info',
}
const isId = (id = '') => /^\d+$/.test(id)

/** Browsers say what they ask for; whoever doesn't is a chat that wants to show where a link leads. */
function cardFor({ headers, protocol, host, query }: FastifyRequest, db: Database, page: string) {
  const { id } = query as { id?: string }
  const kind = Object.keys(shared).filter(isSharedKind).find(kind => shared[kind] === page)
  return kind && isId(id) && !headers['sec-fetch-dest'] ? linkCard(db, kind, Number(id), `${protocol}://${host}`) : ''
}

/** The built app: its files, its pages' own addresses, and the links that people share. */
export function siteRoutes(app: FastifyInstance, context: { db: Database, settings: Settings }, builds = ownBuilds()) {
  app.get<{ Params: { name: string }, Querystring: { id?: string } }>('/share/:name', ({ params, query }, reply) => {
    const kind = params.name.replace(/\.php$/, '')
    return isSharedKind(kind) && isId(query.id) ? reply.redirect(`${shared[kind]}?id=${query.id}`) : reply.redirect('/')
  })

  const [build] = builds
  if (!build)
    return

  app.addHook('onListen', async () => {
    useBuild(build)
    setInterval(useBuild, 60_000, build).unref()
  })

  // Open tile servers refuse whoever doesn't say which site asks.
  const policies = { 'content-security-policy': contentPolicy(context.settings), 'referrer-policy': 'strict-origin-when-cross-origin' }
  app.register(files, {
    root: builds,
    preCompressed: true,
    cacheControl: false,
    setHeaders(reply, path) {
      // Names of assets hold a hash of their content; everything else may change with the next version.
      reply.header('cache-control', path.includes('/assets/') ? 'public, max-age=31536000, immutable' : 'no-cache')
      if (path.endsWith('.html'))
        Object.entries(policies).forEach(([name, value]) => reply.header(name, value))
    },
  })

  const documentOf = pageDocuments(build)
  for (const address of ['/', '/pages/*']) {
    app.get(address, (request, reply) => fewAtOnce({ who: networkOf(request.ip) }, async () => {
      const [path] = request.url.split('?')
      const page = path === '/' ? home : path!
      const answers = page === home ? await firstAnswers(context) : ''
      const card = await cardFor(request, context.db, page)
      reply.type('text/html; charset=utf-8').headers({ 'cache-control': 'no-cache', ...policies })
      return sendPacked(request, reply, documentOf(page).replace('</head>', () => `${card}</head>`).replace('</body>', () => `${answers}</body>`))
    }))
  }
}
