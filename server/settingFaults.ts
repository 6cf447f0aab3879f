import { isIP } from 'node:net'

type Env = Record<string, string | undefined>

const isAddress = (text: string) => /^https?:\/\//.test(text) && URL.canParse(text)

/** Addresses, ranges of them, or names that the web server knows. */
const isProxy = (text: string) => text.split(',').every(one => isIP(one.trim().split('/')[0]!) || /^(?:loopback|linklocal|uniquelocal)$/.test(one.trim()))

const address = [isAddress, 'an address that begins with http:// or https://'] as const

const rules: Record<string, readonly [isRight: (text: string) => boolean, what: string]> = {
  SITE_URL: address,
  PLACES_URL: address,
  ROUTES_URL: address,
  WEATHER_URL: address,
  PICTURES_URL: address,
  SMS_URL: address,
  REAL_NAME_URL: address,
  AI_URL: address,
  DATABASE_URL: [text => /^(?:postgres(?:ql)?:|socket:|\/)/.test(text), 'the address of a PostgreSQL server, such as postgres://user:password@localhost/lumatra'],
  PROCESSES: [text => Number(text) >= 1, 'a number'],
  TRUSTED_PROXY: [isProxy, 'an IP address, such as 127.0.0.1'],
  READY_PASSWORD: [text => /^\d+$/.test(text), 'digits alone, as the login page takes nothing else'],
  ONLINE: [text => /^[01]$/.test(text), '1, or nothing'],
  MAP_DATUM: [text => ['GCJ-02', 'WGS-84'].includes(text), 'GCJ-02 or WGS-84'],
}

/** None of them does anything without the others. */
const together = [['AI_URL', 'AI_MODEL'], ['WECHAT_APP_ID', 'WECHAT_SECRET'], ['COS_BUCKET', 'COS_REGION', 'COS_SECRET_ID', 'COS_SECRET_KEY']]

/** Which settings can't work, and why, for whoever starts the server. Values stay untold: many are secrets. */
export function settingFaults(env: Env): string[] {
  return [
    ...Object.entries(rules).flatMap(([name, [isRight, what]]) => !env[name] || isRight(env[name]) ? [] : [`${name} has to be ${what}.`]),
    ...together.flatMap((names) => {
      const [set, missing] = [names.filter(name => env[name]), names.filter(name => !env[name])]
      return set.length && missing.length ? [`${set.join(' and ')} can't work without ${missing.join(' and ')}.`] : []
    }),
  ]
}
