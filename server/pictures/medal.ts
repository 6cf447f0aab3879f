/*
 * Draws a medal as one SVG string: a ribbon, a coloured rim and a white-edged hexagon with a
 * landscape inside. The hash of the words chooses the rim's colours and goes into the choice of
 * scene, so the same words give the same medal. The scene goes in as a base64 image, a document of
 * its own, so its ids can't clash with `frame`, `inside` and `off`.
 */
import { Buffer } from 'node:buffer'
import { hash } from '../chance'
import { sceneOfPlace } from './kinds'
import { drawScene } from './scene'

const frames = [['#5b96ff', '#246afd'], ['#5fd8b0', '#23b889'], ['#ff9a7a', '#f96a48'], ['#ffc94d', '#f6a21b'], ['#b49bff', '#7e60e8']] as const
const edge = 'm60 6 39 21a8 8 0 0 1 4 7v36a8 8 0 0 1-4 7L64 97a8 8 0 0 1-8 0L21 77a8 8 0 0 1-4-7V34a8 8 0 0 1 4-7L56 7a8 8 0 0 1 4-1'
const ribbon = 'm34 70-10 36 16-5 9 10 11-30zm52 0 10 36-16-5-9 10-11-30z'
/** As the medals that nobody has earned yet look. */
const grey = '<feColorMatrix values=".2 .3 .1 0 .42 .2 .3 .1 0 .44 .2 .3 .1 0 .49 0 0 0 .75 0"/>'

/** What the words say, in the frame that all medals have. */
export function drawMedal(words: string, isEarned: boolean) {
  const seed = hash(words)
  // A hash of 12 gives 12 % 5 = 2, the third pair. The hash must be a whole number from 0 up, or
  // there is no pair to take apart.
  const [light, deep] = frames[seed % frames.length]!
  // Aspect 1 fits the square of 72 by 72 below, so `slice` has nothing to crop.
  const scene = Buffer.from(drawScene(words, sceneOfPlace({ id: seed, name: words, label: '' }), { aspect: 1 })).toString('base64')
  return `<svg xmlns="http://www.w3.org/2000/svg" width="120" height="120" viewBox="0 0 120 120"><defs><linearGradient id="frame" x1="0" x2="1" y1="0" y2="1"><stop stop-color="${light}"/><stop offset="1" stop-color="${deep}"/></linearGradient><clipPath id="inside"><path d="m60 17 32 18v34L60 87 28 69V35z"/></clipPath><filter id="off">${grey}</filter></defs>`
    + `<g${isEarned ? '' : ' filter="url(#off)"'}><ellipse cx="60" cy="113" fill="#1b2f57" opacity=".1" rx="26" ry="3.5"/><path fill="#7dabff" d="${ribbon}"/><path fill="url(#frame)" d="${edge}"/>`
    + `<path fill="#fff" stroke="#fff" stroke-linejoin="round" stroke-width="6" d="m60 17 32 18v34L60 87 28 69V35z"/>`
    + `<image href="data:image/svg+xml;base64,${scene}" x="24" y="16" width="72" height="72" preserveAspectRatio="xMidYMid slice" clip-path="url(#inside)"/></g></svg>`
}
