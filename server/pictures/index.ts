import type { FastifyInstance, FastifyReply, FastifyRequest } from 'fastify'
import { sendPacked } from '../http/packed'
import { drawDish } from './dishes'
import { drawFace } from './faces'
import { drawFood, drawPlace } from './places'
import { hash } from './random'
import { drawBanner, drawScene, drawUnknownPlace } from './scene'
import { isSceneKind, sceneKinds } from './scenes'

interface Query { w?: string, h?: string, kind?: string, title?: string, note?: string }

/** A key that comes twice is a list. */
const plain = (text: unknown) => typeof text === 'string' ? text : ''

/** What each folder of `/pictures` draws for an id. Any id has its picture, so nothing on screen is ever broken. */
const folders: Record<string, (id: string, aspect: number | undefined, query: Query) => string> = {
  place: drawPlace,
  food: drawFood,
  face: drawFace,
  banner: (name, aspect, { title, note }) => drawBanner(name, aspect, plain(title), plain(note)),
  scene: (seed, aspect, { kind }) => drawScene(seed, isSceneKind(kind) ? kind : sceneKinds[hash(seed) % sceneKinds.length] ?? 'lake', aspect),
}

/** Width by height, as asked for by `?w=&h=`; within what a picture can be composed for. */
function aspectOf({ w, h }: Query) {
  const aspect = Number(w) / Number(h)
  return aspect > 0 ? Math.min(3, Math.max(0.45, aspect)) : undefined
}

async function send(request: FastifyRequest, reply: FastifyReply, picture: string) {
  const etag = `"${hash(picture).toString(36)}-${picture.length}"`
  reply.header('cache-control', 'public, max-age=2592000').header('etag', etag)
  if (request.headers['if-none-match']?.includes(etag))
    return reply.code(304).send()
  return sendPacked(request, reply.type('image/svg+xml'), picture)
}

/** Pictures of places, dishes and people, drawn on the spot: the app needs no picture service. */
export async function pictureRoutes(app: FastifyInstance) {
  for (const address of ['/pictures/default.svg', '/pictures/default/place'])
    app.get<{ Querystring: Query }>(address, (request, reply) => send(request, reply, drawUnknownPlace(aspectOf(request.query))))
  app.get<{ Querystring: Query }>('/pictures/default/food', (request, reply) => send(request, reply, drawDish('default', 'rice', aspectOf(request.query))))

  app.get<{ Params: { folder: string, file: string }, Querystring: Query }>('/pictures/:folder/:file', (request, reply) => {
    const { folder, file } = request.params
    const draw = Object.hasOwn(folders, folder) ? folders[folder] : undefined
    if (!draw)
      return reply.callNotFound()
    return send(request, reply, draw(file.replace(/\.svg$/, ''), aspectOf(request.query), request.query))
  })
}
