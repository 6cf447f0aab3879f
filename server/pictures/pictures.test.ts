/*
 * Tests the drawings directly as strings and then the same pictures through the routes. One
 * fastify app serves the route tests by `inject`, without a port, and is closed after the last
 * test. The tables of cases tie Chinese names to the kind of drawing they must get, so a changed
 * rule for one name shows when it takes another name along.
 */
import fastify from 'fastify'
import { Window } from 'happy-dom'
import sharp from 'sharp'
import { afterAll, expect, it } from 'vitest'
import { pictureRoutes } from '.'
import { dishes, sights } from '../services/gazetteer/tables'
import { settings } from '../settings'
import { drawFace } from './faces'
import { openGallery } from './gallery'
import { kindOfDish, sceneOfPlace } from './kinds'
import { drawFood, drawPlace } from './places'
import { drawScene } from './scene'
import { sceneKinds } from './scenes'
import { pictures } from './urls'

const app = fastify()
app.register(pictureRoutes, { gallery: openGallery({ ...settings, dataFolder: '.cache/test-data' }) })
afterAll(() => app.close())

it('draws every place, dish and face differently, small and without broken numbers', () => {
  const drawn = [
    ...sights.map(({ id }) => drawPlace(String(id))),
    ...dishes.map(({ id }) => drawFood(String(id))),
    ...Array.from({ length: 100 }, (_, i) => drawFace(String(i))),
  ]
  // A set drops equal strings, so two pictures that came out the same make it smaller than the
  // list.
  expect(new Set(drawn).size).toBe(drawn.length)
  expect(Math.max(...drawn.map(picture => picture.length))).toBeLessThan(12_000)
  // Comparing the list itself with an empty one, not its length, makes a failure print the broken
  // pictures.
  expect(drawn.filter(picture => /NaN|undefined|Infinity/.test(picture))).toEqual([])
  expect(drawPlace('7')).toBe(drawPlace('7'))
})

// The third column is optional: a row without it leaves `kind` undefined, and the default in the
// callback steps in.
it.each([
  ['龙井虾仁', 'shelledShrimps'],
  ['西湖龙井', 'tea'],
  ['三虾面', 'noodles'],
  ['冰粉凉虾', 'dessert'],
  ['东坡肉', 'porkCubes'],
  ['黄焖鱼', 'fish'],
  ['烧鹅饭', 'rice'],
  ['武定府酱菜', 'jar', '特产'],
  ['沾化冬枣', 'redBerries', '特产'],
  ['庆阳香包', 'present', '特产'],
  ['茴香豆', 'covered'],
])('%s is drawn as %s', (name, drawn, kind = '小吃') => {
  expect(kindOfDish({ name, kind })).toBe(drawn)
})

it.each([
  ['西湖', 'townLake'],
  ['尕海湖', 'highLake'],
  ['扎尕那', 'highTown'],
  ['魏氏庄园', 'manor'],
  ['三潭印月', 'townLake'],
  ['太阳沟', 'street'],
  ['中国天眼', 'ridges'],
])('the sight %s is drawn as %s', (name, scene) => {
  // Each name must stand in the table of sights exactly as written here, since `find` compares the
  // whole name.
  expect(sceneOfPlace(sights.find(sight => sight.name === name)!)).toBe(scene)
})

it.each(sceneKinds)('draws %s as sound XML in every format', (kind) => {
  const { DOMParser } = new Window()
  for (const aspect of [0.45, 0.8, 1, 3]) {
    const picture = new DOMParser().parseFromString(drawScene('x', kind, { aspect }), 'image/svg+xml')
    expect(picture.querySelector('parsererror')).toBeNull()
    expect(picture.documentElement.tagName).toBe('svg')
  }
})

// Unknown ids and odd queries still get a picture; only an unknown type of picture is a 404.
// `__proto__` is among those because a plain object would find something under that name. No
// reply, whatever its status, may repeat a raw script tag from the URL.
it.each([
  [pictures.place(1), 200],
  [pictures.food(1), 200],
  [pictures.face(1), 200],
  [pictures.banner('home'), 200],
  [pictures.banner('home', { title: '<script>', note: '&' }), 200],
  [pictures.scene('a', 'beach'), 200],
  ['/pictures/default.svg', 200],
  ['/pictures/default/place', 200],
  ['/pictures/default/food', 200],
  ['/pictures/place/999999.svg?w=0&h=x', 200],
  [pictures.place('"><script>alert(1)</script>'), 200],
  [`${pictures.scene('a')}?kind=<script>&w=<script>`, 200],
  ['/pictures/__proto__/1.svg', 404],
  ['/pictures/nothing/1.svg', 404],
])('answers %s with %i', async (url, status) => {
  const reply = await app.inject(url)
  expect(reply.statusCode).toBe(status)
  expect(reply.body).not.toContain('<script')
  if (status === 200) {
    expect(reply.headers['content-type']).toContain('image/svg+xml')
    // Sending the etag back must give 304 with an empty body, which also proves that a second
    // drawing gets the same etag.
    const again = await app.inject({ url, headers: { 'if-none-match': String(reply.headers.etag) } })
    expect([again.statusCode, again.body]).toEqual([304, ''])
  }
})

const size = '?imageMogr2/thumbnail/!300x300r/format/webp'

it.each([
  ['a drawing', pictures.place(1), 'image/webp'],
  ['one with a query of its own', pictures.scene('a', 'beach'), 'image/webp'],
])('%s in a size comes as %s → %s', async (_, url, type) => {
  // A URL that has a query already gets the size appended with `&`, as a second `?` would become
  // part of the last value.
  const reply = await app.inject(url + (url.includes('?') ? size.replace('?', '&') : size))
  expect(reply.headers['content-type']).toContain(type)
  if (type === 'image/webp')
    expect(await sharp(reply.rawPayload).metadata()).toMatchObject({ width: 400 })
})
