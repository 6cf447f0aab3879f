/*
 * Paints seafood seen from above, centred on the origin. A plate goes down first, then the
 * animals, then garnish, since later calls cover earlier ones. Repeated animals are drawn once in
 * local coordinates and stamped at places from ring or a fixed list, while the fish is a single
 * placed group. Colours and scattered places come from art.random, so two calls can give different
 * pictures.
 */
import type { Art } from '../art'
import { at } from '../canvas'
import { darker, lighter } from '../colour'
import { drawOvalPlate, drawPlate, ring, sprinkle, strewn } from './table'

/** Prawns in their shells; or the pale shelled ones, with tea leaves. */
export function shrimps(art: Art, isPale = false) {
  const { canvas } = art
  const [light, mid, dark] = isPale ? ['#fff8f0', '#ffd2c0', '#f4937a'] : ['#ff9a5c', '#ee5a34', '#c9351f']
  if (isPale)
    drawPlate(art, 186, true)
  else drawOvalPlate(art, 232, 170)
  // Called twice for the pale dish, with 12 leaves under the prawns and 5 over them. Each call
  // strews afresh, so the upper leaves don't repeat the lower ones. The places are mirrored in x
  // and their scale is dropped.
  const leaves = (count: number) => canvas.stamped(strewn(art, count, 128).map(({ x, y, turn }) => ({ x: -x, y, turn })), () => {
    canvas.path('M-24 0Q-4-18 28-4Q6 14-24 0z', canvas.down('#8fc65c', '#3f8a44'))
  })
  if (isPale)
    leaves(12)
  // Stretches the round ring to suit the oval plate: 98 * 1.35 puts the outer prawns up to 132
  // from the centre sideways, on a plate 232 wide to each side.
  const wide = isPale ? 1 : 1.35
  const [count, scale] = isPale ? [6, 1.12] : [6, 1.12]
  canvas.stamped(ring(art, count, 98, true).map(({ x, y, turn }) => ({ x: x * wide, y: y * 0.94, turn, scale })), () => {
    // One outline serves both the shadow and the body, so a change here keeps them matched. The
    // legs and tail are painted before the body, which covers their roots.
    const body = 'M-36 26Q-60-8-30-36Q2-58 36-34Q54-16 46 12L28 12Q30-6 16-14Q2-20-6-4Q-10 12-4 26Q-18 42-36 26z'
    if (!isPale)
      canvas.line('M-30 30Q-48 50-26 70M-16 34Q-20 54 6 62', dark, 4)
    canvas.placed(4, 8, {}, () => canvas.path(body, '#4a1f1c', { opacity: 0.22 }))
    canvas.path('M46 8L62 36L42 30L26 44L26 8z', isPale ? '#ee7658' : dark)
    canvas.path(body, canvas.down(light, mid))
    canvas.line('M-11 6L-42 2M-7-9L-34-27M4-17L-1-44M16-14L26-37M25-5L46-16', dark, 5, 0.75)
    canvas.line('M-38-14Q-26-34-6-39', '#ffffff', 5, 0.8)
    if (!isPale)
      canvas.line('M-30 20h0', '#2c2b3c', 9)
  })
  if (isPale)
    leaves(5)
  else sprinkle(art, '#6fb85c', 16, 110, 9)
}

/** Clams, oysters and snails: open fans around a lemon. */
export function shells(art: Art) {
  const { canvas, random } = art
  const [light, dark] = random.pick([['#fff0dc', '#d99a6a'], ['#f3ece6', '#9c8f9c'], ['#ffe0c8', '#c97a68']] as const)
  drawPlate(art, 186, true)
  // Seven shells in the ring and an eighth in the middle. The hinge sits at the bottom of the
  // local drawing, so ring's turn points it inwards and the fan opens outwards.
  canvas.stamped(ring(art, 7, 104, true), () => {
    canvas.path('M4 48Q-18 44-48 4Q-50-34 4-38Q58-34 56 4Q26 44 4 48z', '#3a2430', { opacity: 0.25 })
    canvas.path('M0 42Q-20 40-52-2Q-52-42 0-46Q52-42 52-2Q20 40 0 42z', canvas.down(light, dark))
    canvas.line('M0 34V-38M-5 32L-24-34M5 32L24-34M-9 28L-42-18M9 28L42-18', darker(dark, 0.15), 4, 0.6)
    canvas.line('M-36-26Q-20-38-4-39', '#ffffff', 5, 0.8)
    canvas.circle(0, 38, 9, lighter(dark, 0.3))
  })
  sprinkle(art, '#5fb04f', 20, 130, 8)
  sprinkle(art, '#e0402c', 10, 120, 8)
}

export function fish(art: Art) {
  const { canvas, random } = art
  drawOvalPlate(art, 236, 142)
  const sauce = random.pick(['#c9402a', '#a85a2c', '#e8b060', '#7a3a2a'])
  canvas.ellipse(0, 8, 186, 92, sauce, 0.75)
  const body = random.pick([['#e8a860', '#b0602f'], ['#cfd9dc', '#7f98a4'], ['#f0bc7c', '#cc7a40']] as const)
  // Only the fish is inside the group that may be flipped. Herbs and chilli come after it, in
  // plate coordinates, and so lie on top whichever way it faces.
  canvas.placed(0, 0, { flip: random.chance(0.5) }, () => {
    canvas.path('M-172-6Q-130-66-30-64Q60-60 112-14L176-58Q166-10 180 50L112 14Q60 56-30 62Q-130 62-172-6z', canvas.down(body[0], body[1]))
    canvas.path('M-172-6Q-140-50-96-56Q-76-6-96 50Q-146 36-172-6z', darker(body[0], 0.08))
    canvas.circle(-128, -18, 10, '#ffffff')
    canvas.circle(-128, -18, 5, '#2c2b3c')
    canvas.line('M-60-50L-36 0L-62 48M-16-54L8 0L-18 50M28-48L50 0L26 44M72-32L88 0L70 28', darker(body[1], 0.25), 6, 0.6)
    canvas.line('M-90-30Q0-56 90-18', '#ffffff', 6, 0.4)
  })
  // Squeezing the scatter to 1.3 by 0.6 keeps the strokes' starting points on the long body: a
  // reach of 96 becomes at most about 125 across and 58 down.
  canvas.line(strewn(art, 16, 96).map(({ x, y, turn = 0 }) => `M${at(x * 1.3, y * 0.6)}q10-8 ${at(30 * Math.cos(turn), 20 * Math.sin(turn))}`).join(''), '#6fb85c', 6)
  sprinkle(art, '#e03a26', 22, 100, 10)
}

/**
 * Two crabs side by side with two lemon slices painted over them in front. Legs and claws come
 * before the shell, which hides where they join.
 */
export function crabs(art: Art) {
  const { canvas } = art
  drawOvalPlate(art, 232, 168)
  canvas.stamped(ring(art, 4, 122), () => canvas.path('M-30 0Q-14-24 0-8Q14-26 30 0Q12 20 0 6Q-12 20-30 0z', canvas.down('#8fcf72', '#4a9a58')))
  canvas.stamped([{ x: -76, y: 6, turn: -14, scale: 0.92 }, { x: 84, y: 0, turn: 16, scale: 0.92 }], () => {
    canvas.line('M-60-4L-96-16L-104 14M-58 14L-90 18L-92 46M-46 30L-72 46L-68 70M60-4L96-16L104 14M58 14L90 18L92 46M46 30L72 46L68 70M-46-28L-70-60M46-28L70-60', '#c9402a', 12)
    canvas.path('M-70-60Q-104-84-74-112Q-70-94-58-92Q-50-104-54-116Q-26-96-52-62zM70-60Q104-84 74-112Q70-94 58-92Q50-104 54-116Q26-96 52-62z', '#e0502f')
    // T mirrors the last control point: (-66, -48) about (0, -50) gives (66, -52), so the right
    // half follows from the left and moving one control point reshapes both.
    canvas.path('M-68 0Q-66-48 0-50T68 0Q60 46 0 48T-68 0z', canvas.down('#ff8a52', '#cc3a26'))
    canvas.line('M-36-18Q0-34 36-18M-16 10q16 10 32 0', '#ffd0a4', 6, 0.7)
    canvas.line('M-16-50v-12M16-50v-12', '#2c2b3c', 7)
  })
  canvas.stamped([{ x: -4, y: 84 }, { x: 34, y: 92, turn: 40 }], () => {
    canvas.circle(0, 0, 27, '#f7d23c')
    canvas.circle(0, 0, 22, '#fff3a8')
    canvas.line('M-18 0H18M-9-16L9 16M9-16L-9 16', '#f0c030', 3)
  })
}
