/*
 * Builds the policy from two sets of settings and picks single directives out of it to compare.
 */
import { expect, it } from 'vitest'
import { contentPolicy } from './policy'

const allowed = (policy: string, kind: string) => policy.split('; ').find(part => part.startsWith(kind))

it('pages load from this server, and from the bucket and the tiles of the settings', () => {
  // A path on this server and an empty bucket name no other host, so neither adds a source.
  const own = contentPolicy({ bucket: '', bucketRegion: '', mapTiles: '/tiles/{z}/{x}/{y}.png' })
  expect(allowed(own, 'img-src')).toBe('img-src \'self\' data: blob:')
  const other = contentPolicy({ bucket: 'travel-125', bucketRegion: 'ap-x', mapTiles: 'https://t{s}.tiles.example/{z}/{x}/{y}.png' })
  expect(allowed(other, 'img-src')).toBe('img-src \'self\' data: blob: https://travel-125.cos.ap-x.myqcloud.com https://*.tiles.example')
  expect(allowed(other, 'connect-src')).toContain('https://travel-125.cos.ap-x.myqcloud.com')
  // Tiles are loaded as images alone, so their host stays out of what scripts may reach.
  expect(allowed(other, 'connect-src')).not.toContain('tiles')
})
