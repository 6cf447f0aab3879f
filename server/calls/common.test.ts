/*
 * Checks share paths, the texts for a login and the version call on one shared server, none of
 * them signed in.
 */
import { beforeAll, expect, it } from 'vitest'
import { freshServer } from '../testing'

let server: Awaited<ReturnType<typeof freshServer>>
beforeAll(async () => { server = await freshServer() })

it.each([
  ['pages%2Ftravels%2Finfo%3Fid%3D7', 'pages/travels/info?id=7'],
  ['/pages/index/index', 'pages/index/index'],
  ['https%3A%2F%2Felsewhere', undefined],
  ['%', undefined],
])('the share path of "%s" is %s', async (path, page) => {
  // A refusal carries no data, so undefined stands for it. A lone "%" can't be decoded and has to
  // end there as well.
  expect((await server.call('share/Path getSharePath', { path })).data).toBe(page)
})

it('has the texts that a login needs, and no others', async () => {
  const titles = []
  // Ids may come as numbers or as text, and both must find their entry; 9 has none.
  for (const id of [1, '2', 9])
    titles.push((await server.call('common.richText', { id })).data?.title)
  expect(titles).toEqual(['隐私政策', '服务协议', undefined])
})

it('offers no update without a package', async () => {
  expect(await server.call('web/Info getVersion', {})).toMatchObject({ code: 1, data: { version_number: '' } })
})
