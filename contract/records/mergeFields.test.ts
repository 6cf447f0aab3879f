import { expect, it } from 'vitest'
import { mergingPictures } from './mergeFields'

it.each([
  ['both have added one', 'a', 'ab', 'ac', 'abc'],
  ['one has taken out what the other has moved', 'abc', 'ca', 'cab', 'ca'],
  ['each has taken out another one', 'abc', 'ab', 'bc', 'b'],
  ['one alone has changed their order', 'abc', 'abcd', 'cba', 'cdba'],
  ['there is no room for all: one side is asked for', 'abcd', 'abcde', 'abcdf', 'abcde', 'abcdf'],
])('pictures: %s', (_, from, mine, theirs, merged, preferringTheirs = merged) => {
  const merge = mergingPictures(5)
  const [before, here, there] = [from, mine, theirs].map(names => ({ images: [...names] })) as [{ images: string[] }, { images: string[] }, { images: string[] }]
  expect([merge(before, here, there, 'mine'), merge(before, here, there, 'theirs')].map(({ images }) => images.join(''))).toEqual([merged, preferringTheirs])
})
