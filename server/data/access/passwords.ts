import { randomBytes, scrypt, timingSafeEqual } from 'node:crypto'
import { promisify } from 'node:util'

const derive = promisify<string, Buffer, number, Buffer>(scrypt)

/** Slow on purpose: short passwords and codes can't be guessed from what is stored. */
export async function hashPassword(password: string): Promise<string> {
  const salt = randomBytes(16)
  return `${salt.toString('base64url')}.${(await derive(password, salt, 32)).toString('base64url')}`
}

export async function fitsPassword(password: string, stored: string): Promise<boolean> {
  const [salt = '', hash = ''] = stored.split('.').map(part => Buffer.from(part, 'base64url'))
  return timingSafeEqual(await derive(password, salt as Buffer, 32), hash as Buffer)
}
