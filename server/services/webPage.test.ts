import type { AddressInfo } from 'node:net'
import { once } from 'node:events'
import { createServer } from 'node:http'
import { expect, it } from 'vitest'
import { isPublic, linkIn, pageText, readPage } from './webPage'

it.each([
  ['8.8.8.8', true],
  ['2606:4700::1111', true],
  ['127.0.0.1', false],
  ['10.1.2.3', false],
  ['172.20.0.1', false],
  ['169.254.169.254', false],
  ['::1', false],
  ['::ffff:127.0.0.1', false],
  ['fd00::1', false],
  ['192.0.2.1', false],
  ['2002:7f00:1::', false],
  ['64:ff9b::7f00:1', false],
  ['::7f00:1', false],
  ['localhost', false],
])('%s is public: %s', (address, open) => expect(isPublic(address)).toBe(open))

it.each([
  ['61 小林发布了一篇笔记，快来看吧！ http://example.com/a/b?c=1，复制本条信息', 'http://example.com/a/b?c=1'],
  ['https://example.com', 'https://example.com/'],
  ['http://127.0.0.1/admin', undefined],
  ['http://[::1]:3000/', undefined],
  ['http://2130706433/', undefined],
  ['file:///etc/passwd', undefined],
  ['没有链接', undefined],
])('the link in %s', (text, link) => expect(linkIn(text)?.href).toBe(link))

it('names that lead to this machine are not followed', async () => {
  const server = createServer((_, reply) => reply.end('西湖')).listen(0)
  await once(server, 'listening')
  expect(await readPage(new URL(`http://localhost:${(server.address() as AddressInfo).port}/`))).toBeUndefined()
  server.close()
})

it('reads what a page shows, or what it says of itself', () => {
  const page = (body: string) => `<html><head><title>厦门&amp;泉州</title><meta name="description" content="Day1 南普陀寺 &#38; 沙坡尾"><style>p{}</style></head><body>${body}</body></html>`
  expect(pageText(page('<script>draw()</script><div id="app"></div>')).text).toBe('厦门&泉州\nDay1 南普陀寺 & 沙坡尾\n厦门&泉州')
  expect(pageText(page('<p>第一天 鼓浪屿，早上坐船，下午回中山路吃沙茶面</p><p>第二天<br>植物园</p>')).text).toBe('厦门&泉州\n厦门&泉州 第一天 鼓浪屿，早上坐船，下午回中山路吃沙茶面\n第二天\n植物园')
})

it('is not held up by pages that never end what they begin', () => {
  expect(pageText(`西湖${'<'.repeat(200_000)}`).text).toBe('西湖')
  expect(pageText(`西湖${'<script>'.repeat(200_000)}`).text).toBe('西湖')
})
