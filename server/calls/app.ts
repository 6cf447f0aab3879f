/*
 * Answers calls from the settings, the package file and the table of texts alone, without touching
 * the database. Each handler takes the caller's context and the call's fields, and wraps its
 * result with `ok` or `refuse`.
 */
import type { appCalls, AppConfig } from '@contract/calls/app'
import type { Handlers } from './handler'
import packageFile from '../../package.json'
import { ok, refuse } from './handler'
import { richTexts } from './richTexts'

export const appHandlers: Handlers<typeof appCalls> = {
  'common.init': ({ settings: { mapTiles: url, mapDatum: datum, mapCredit: attribution } }) => ok<AppConfig>({
    payment: ['wallet', 'wechat', 'alipay'],
    map_tiles: url ? { url, datum, attribution } : undefined,
  }),

  'common.template': () => refuse('暂无模板'),

  'common.richText': (_, { id }) => {
    const text = richTexts[id]
    return text ? ok(text) : refuse('内容不存在')
  },

  'common.debug': (_, { info }) => {
    console.warn('A sign-in with another account failed:', JSON.stringify(info).slice(0, 300))
    return ok(null)
  },

  'share/Path getSharePath': (_, { path }) => {
    // Both spellings lead to one form: "pages%2Findex" and "/pages/index" give "pages/index".
    // Whatever doesn't begin with "pages/" after decoding, such as a full web address, is refused.
    const page = /^\/?(pages\/.+)$/.exec(decoded(path))?.[1]
    return page ? ok(page) : refuse('该页面不能分享')
  },

  // Phones are told of a newer version only while there is a package to install.
  'web/Info getVersion': ({ settings: { androidPackage } }) => ok({
    version_number: androidPackage && packageFile.version,
    android_apk: androidPackage,
  }),
}

/**
 * Malformed escapes make `decodeURIComponent` throw; the empty string given instead can't match
 * the page pattern, so the caller refuses it.
 */
function decoded(path: string): string {
  try {
    return decodeURIComponent(path)
  }
  catch {
    return ''
  }
}
