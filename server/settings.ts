import { availableParallelism } from 'node:os'
import process from 'node:process'
import { place } from './place.mjs'

const { env } = process
/** Only this machine reaches the server: a proxy in front would let others in. */
const local = ['localhost', '127.0.0.1', '::1'].includes(place.host) && !env.TRUSTED_PROXY

/** Opens the ready accounts while nobody else can reach them; digits, as the login page takes nothing else. */
export const LOCAL_PASSWORD = '246810'

/** Open services that need no key, for light use. */
const open = {
  places: 'https://photon.komoot.io',
  routes: 'https://routing.openstreetmap.de/routed-{profile}/route/v1/driving',
  weather: 'https://api.open-meteo.com',
  pictures: 'https://zh.wikipedia.org/api/rest_v1/page/summary',
  tiles: 'https://tile.openstreetmap.org/{z}/{x}/{y}.png',
}
/** A service of one's own, or the open one where that is wanted. */
const service = (own: string | undefined, name: keyof typeof open) => (own || (env.ONLINE === '1' ? open[name] : '')).replace(/\/$/, '')

const routesUrl = service(env.ROUTES_URL, 'routes')
const mapTiles = service(env.MAP_TILES, 'tiles')
const hasOpenTiles = mapTiles.includes('tile.openstreetmap.org')
const processes = place.databaseUrl ? Number(env.PROCESSES || Math.min(4, availableParallelism())) : 1

/** Everything that can be set from outside, read once at the start. */
export const settings = {
  ...place,
  /** Whether others reach the server, by the network or through a proxy. */
  isOpen: !local,
  /** How many processes share the work on a PostgreSQL server; the embedded database belongs to one alone. */
  processes,
  /** Sign-in codes are told in the reply, and the phone's stand-ins for account providers count: for this machine alone. */
  local: local && !env.SMS_URL,
  /** Where everybody finds the app, such as https://travel.example: links and posters bear it. */
  site: (env.SITE_URL ?? '').replace(/\/$/, ''),
  /** Address of a proxy in front, whose word on a reader's own address is taken. */
  trustedProxy: env.TRUSTED_PROXY ?? '',
  /** Address of the newest Android package, offered to phones that run an older one. */
  androidPackage: env.ANDROID_PACKAGE ?? '',
  /** Address of an article that tells travellers how to reach you: your group, your account, your telephone. */
  serviceArticle: env.SERVICE_ARTICLE ?? '',
  /** Of the ready accounts that the first start creates. Where others reach the server, it has to be set. */
  readyPassword: env.READY_PASSWORD || (local ? LOCAL_PASSWORD : ''),

  /** Places by search and by position, walking, cycling and driving routes, weather, photographs of places. */
  placesUrl: service(env.PLACES_URL, 'places'),
  routesUrl,
  /** The open route service takes one question a second, from all processes together. */
  routesGap: routesUrl.includes('routing.openstreetmap.de') ? 1000 * processes : 0,
  weatherUrl: service(env.WEATHER_URL, 'weather'),
  picturesUrl: service(env.PICTURES_URL, 'pictures'),

  /** Tiles for maps, such as https://tiles.example/{z}/{x}/{y}.png, the datum they are drawn in, and whom to credit. */
  mapTiles,
  mapDatum: hasOpenTiles || env.MAP_DATUM === 'WGS-84' ? 'WGS-84' as const : 'GCJ-02' as const,
  mapCredit: env.MAP_CREDIT || (hasOpenTiles ? '© OpenStreetMap contributors' : ''),

  /** The WeChat account that users are told to ask. */
  serviceContact: env.SERVICE_CONTACT ?? '',

  /** Gets a POST of { mobile, code } for every code to be sent. */
  smsUrl: env.SMS_URL ?? '',
  smsKey: env.SMS_KEY ?? '',
  /** Gets a POST of { name, idCard } and answers { passed } for whoever confirms his real name. */
  realNameUrl: env.REAL_NAME_URL ?? '',
  realNameKey: env.REAL_NAME_KEY ?? '',
  wechatAppId: env.WECHAT_APP_ID ?? '',
  wechatSecret: env.WECHAT_SECRET ?? '',
  appleAppId: env.APPLE_APP_ID ?? '',

  /** A language model that plans trips and reads texts: the address of its API, such as http://localhost:11434/v1, a key if it asks for one, and its name. */
  aiUrl: env.AI_URL ?? '',
  aiKey: env.AI_KEY ?? '',
  aiModel: env.AI_MODEL ?? '',

  /** A bucket of the real object store, such as travel-1250000000, takes the place of the local one. */
  bucket: env.COS_BUCKET ?? '',
  bucketRegion: env.COS_REGION ?? '',
  bucketSecretId: env.COS_SECRET_ID ?? '',
  bucketSecretKey: env.COS_SECRET_KEY ?? '',
}

export type Settings = typeof settings

/** The settings as they hold for requests that came from elsewhere, whatever the server believes of itself: by an address of their own. */
export function forOthers(settings: Settings): Settings {
  return { ...settings, local: false, readyPassword: env.READY_PASSWORD || '', host: '' }
}
