/*
 * Measures how many large JSON posts a second some small servers take, and what CPU time each
 * costs. It forks itself with `serve`: the child listens at three ports and says 'ok', then
 * answers any message with the CPU time it has used, while the parent sends the requests.
 */
import Fastify from 'fastify'
import { fork } from 'node:child_process'
import { Agent, request, createServer } from 'node:http'
import { heavyPlan } from './bench/plan'
if (process.argv[2] === 'serve') {
  const app = Fastify({ bodyLimit: 1e7 })
  app.post('/json', (r: any, p) => p.send('{"code":1}'))
  app.post('/read', (r: any, p) => p.type('application/json').send(big))
  const big = Buffer.from(JSON.stringify(heavyPlan(1)))
  const raw = Fastify({ bodyLimit: 1e7 })
  // The body stays a Buffer here, so this port shows the cost of a post without parsing its JSON.
  raw.addContentTypeParser('application/json', { parseAs: 'buffer' }, (r: any, b: any, d: any) => d(null, b))
  raw.post('/json', (r: any, p) => p.send('{"code":1}'))
  const bare = createServer((q, s) => { const c: Buffer[] = []; q.on('data', d => c.push(d)).on('end', () => { s.end('{"code":1}') }) })
  await app.listen({ port: 3021 }); await raw.listen({ port: 3022 }); bare.listen(3023, () => process.send!('ok'))
  // cpuUsage counts microseconds; the answer is in milliseconds.
  process.on('message', () => { const u = process.cpuUsage(); process.send!((u.user + u.system) / 1000) })
} else {
  const s = fork(import.meta.filename, ['serve'], { execArgv: ['--import', 'tsx'] })
  // Answers carry no name, so only one question may be open at a time.
  const msg = () => new Promise<any>(r => s.once('message', r))
  await msg()
  const cpu = async () => { s.send('x'); return await msg() }
  const body = Buffer.from(JSON.stringify({ model: heavyPlan(1) }))
  const run = async (name: string, port: number, path: string, b: Buffer) => {
    const agent = new Agent({ keepAlive: true, maxSockets: 16 })
    const c = await cpu(), t = performance.now(); let left = 1500
    // Sixteen loops share `left`. Nothing is awaited between its test and its decrement, so
    // exactly 1500 requests go out. The empty data handler is needed: an unread response never
    // ends.
    await Promise.all(Array.from({ length: 16 }, async () => { while (left-- > 0) await new Promise<void>((ok, no) => request({ port, path, method: 'POST', agent, headers: { 'content-type': 'application/json', 'content-length': b.length } }, r => r.on('data', () => {}).on('end', ok)).on('error', no).end(b)) }))
    // The CPU time is the difference of two readings: 3000 ms more after 1500 requests prints 2.00
    // ms.
    console.log(name.padEnd(12), (1500 / (performance.now() - t) * 1000).toFixed(0), '/s', ((await cpu() - c) / 1500).toFixed(2), 'ms')
  }
  for (let k = 0; k < 2; k++) {
    await run('bare post', 3023, '/', body)
    await run('buffer post', 3022, '/json', body)
    await run('json post', 3021, '/json', body)
    await run('read', 3021, '/read', Buffer.from('{}'))
  }
  s.kill(); process.exit(0)
}
