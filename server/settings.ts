import process from 'node:process'

const { env } = process

const host = env.HOST ?? 'localhost'

/** Everything that can be set from outside, read once at the start. */
export const settings = {
  host,
  port: Number(env.PORT ?? 3000),
  /** Where the embedded database and uploaded files live. */
  dataFolder: env.DATA_DIR ?? 'data',
  /** A PostgreSQL server to use in place of the embedded database. */
  databaseUrl: env.DATABASE_URL ?? '',
  /** Only this machine can reach the server: codes are told in the reply, stand-ins for outside services are accepted. */
  local: ['localhost', '127.0.0.1', '::1'].includes(host) && !env.SMS_URL,
  /** Address of a proxy in front, whose word on a reader's own address is taken. */
  trustedProxy: env.TRUSTED_PROXY ?? '',
  /** Address of the newest Android package, offered to phones that run an older one. */
  androidPackage: env.ANDROID_PACKAGE ?? '',
}

export type Settings = typeof settings
