import { availableParallelism } from 'node:os'
import process from 'node:process'

const { env } = process

const host = env.HOST || 'localhost'
/** Only this machine reaches the server: a proxy in front would let others in. */
const local = ['localhost', '127.0.0.1', '::1'].includes(host) && !env.TRUSTED_PROXY

/** Opens the ready accounts while nobody else can reach them; digits, as the login page takes nothing else. */
export const LOCAL_PASSWORD = '246810'

/** Everything that can be set from outside, read once at the start. */
export const settings = {
  host,
  port: Number(env.PORT || 3000),
  /** Where the embedded database and uploaded files live. */
  dataFolder: env.DATA_DIR || 'data',
  /** A PostgreSQL server to use in place of the embedded database. */
  databaseUrl: env.DATABASE_URL ?? '',
  /** How many processes share the work on a PostgreSQL server; the embedded database belongs to one alone. */
  processes: env.DATABASE_URL ? Number(env.PROCESSES || Math.min(4, availableParallelism())) : 1,
  /** Sign-in codes are told in the reply, and the phone's stand-ins for account providers count: for this machine alone. */
  local: local && !env.SMS_URL,
  /** Address of a proxy in front, whose word on a reader's own address is taken. */
  trustedProxy: env.TRUSTED_PROXY ?? '',
  /** Address of the newest Android package, offered to phones that run an older one. */
  androidPackage: env.ANDROID_PACKAGE ?? '',
  /** Of the ready accounts that the first start creates. Where others reach the server, it has to be set. */
  readyPassword: env.READY_PASSWORD || (local ? LOCAL_PASSWORD : ''),

  /** Tiles for maps, such as https://tiles.example/{z}/{x}/{y}.png, the datum they are drawn in, and whom to credit. */
  mapTiles: env.MAP_TILES ?? '',
  mapDatum: env.MAP_DATUM === 'WGS-84' ? 'WGS-84' as const : 'GCJ-02' as const,
  mapCredit: env.MAP_CREDIT ?? '',

  /** Gets a POST of { mobile, code } for every code to be sent. */
  smsUrl: env.SMS_URL ?? '',
  smsKey: env.SMS_KEY ?? '',
  wechatAppId: env.WECHAT_APP_ID ?? '',
  wechatSecret: env.WECHAT_SECRET ?? '',
  appleAppId: env.APPLE_APP_ID ?? '',

  /** A bucket of the real object store, such as travel-1250000000, takes the place of the local one. */
  bucket: env.COS_BUCKET ?? '',
  bucketRegion: env.COS_REGION ?? '',
  bucketSecretId: env.COS_SECRET_ID ?? '',
  bucketSecretKey: env.COS_SECRET_KEY ?? '',
}

export type Settings = typeof settings
