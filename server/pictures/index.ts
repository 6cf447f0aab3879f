/*
 * Serves the drawings over HTTP: each request is drawn anew, hashed for its etag, and answered
 * with a 304, a bitmap in the wanted size or the SVG itself.
 */
import type { FastifyInstance } from 'fastify'
import type { Gallery } from './gallery'
import { createHash } from 'node:crypto'
import { askerOf } from '../http/asker'
import { sendPacked } from '../http/packed'
import { drawingAt } from './drawings'
import { readForm } from './form'

/** Pictures of places, dishes and people, drawn on the spot: the app needs no picture service. */
export async function pictureRoutes(app: FastifyInstance, { gallery }: { gallery: Gallery }) {
  app.get('/pictures/*', async (request, reply) => {
    const drawing = drawingAt(new URL(request.url, 'http://own'))
    if (!drawing)
      return reply.callNotFound()
    const etag = `"${createHash('sha256').update(drawing).digest('base64url').slice(0, 20)}"`
    reply.header('cache-control', 'public, max-age=2592000').header('etag', etag)
    // A match ends the request before any scaling is done.
    if (request.headers['if-none-match']?.includes(etag))
      return reply.code(304).send()
    const form = readForm(request.query)
    // Without a readable form, or when the gallery yields nothing, `bitmap` is empty and the SVG
    // goes out instead.
    const bitmap = form && await gallery.resize(drawing, form, askerOf(request, reply))
    return bitmap
      ? reply.type(`image/${form.format}`).send(bitmap)
      : sendPacked(request, reply.type('image/svg+xml'), drawing)
  })
}
