/*
 * Paints three garden views: a hall by a pond, a pavilion behind a round gate, and a steaming
 * pool. The first two share a fixed order around the water: mirrored draws the far bank and hands
 * back a function for its reflection, drawWater covers what hangs below the shore and hands back
 * the glitter, then the reflection and last the glitter are laid on top. A side of -1 or 1 is
 * picked in each view and sets large things against each other, so the picture can turn left or
 * right without losing its balance.
 */
import type { Art } from '../art'
import { drawHall } from '../buildings'
import { at, dot, n } from '../canvas'
import { drawBranch, drawTree, drawTrees, drawWillow } from '../plants'
import { drawSky } from '../sky'
import { drawHills } from '../terrain'
import { drawWater } from '../water'

export function garden(art: Art) {
  const { canvas, random, seen } = art
  const shore = 120
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 70 })
  drawTrees(art, { kind: 'round', size: 80, count: 16, ground: () => 90, distance: 0.4 })
  const reflect = canvas.mirrored(shore, () => {
    canvas.band(54, shore, seen('#fbf6ec', 0.1))
    canvas.band(48, 58, seen('#4a5563', 0.1))
    canvas.path(`M${at(-side * 150 - 42, 88)}a42 42 0 1 0 84 0a42 42 0 1 0-84 0`, seen(art.season.leaf, 0.3))
    drawTree(art, -side * 70, shore, 150, random.pick(['#5f9a68', '#d96a4a', '#ffb0c2']))
    drawHall(art, side * 84, shore, random.between(170, 200), { roof: '#4a5866', wall: '#9c5a42', tiers: random.pick([1, 2]) })
  })
  const glitter = drawWater(art, shore, { colour: '#6aa596' })
  reflect(0.34)
  glitter()
  let pads = ''
  for (let i = 0; i < 13; i++) {
    const [x, r] = [random.between(-280, 280), random.between(12, 26)]
    // A pad is an ellipse with a wedge left out. With r = 20 the line leaves the start for 20, -4,
    // the long arc goes round to 10, -7.2, and closing the path draws the other side of the notch.
    pads += `M${at(x, random.between(190, 286))}l${at(r, -r * 0.2)}a${n(r)} ${n(r * 0.36)} 0 1 1 ${at(-r * 0.5, -r * 0.16)}z`
  }
  canvas.path(pads, canvas.down(seen('#6fb37c'), seen('#3f8a68')))
  for (let i = 0; i < 4; i++) {
    canvas.placed(random.between(-220, 220), random.between(190, 270), { scale: random.between(0.8, 1.3) }, () => {
      canvas.path('M0 0Q-22-6-20-20Q-8-18 0 0Q-12-18 0-30Q12-18 0 0Q8-18 20-20Q22-6 0 0z', seen('#ff9db8'))
    })
  }
  // The stones lie in the corner on the willow's side, away from the hall. With side = 1 they run
  // from -300 by 54, 40 and 50 to -156, and the heights -66, 20 and 46 bring them back to 300.
  canvas.path(`M${at(side * -300, 300)}q${at(side * 20, -70)} ${at(side * 54, -66)}t${at(side * 40, 20)}t${at(side * 50, 46)}z`, canvas.down(seen('#a8adb4'), seen('#6d7482')))
  drawWillow(art, -side)
}

/** A pavilion seen through the round gate of a white wall. */
export function moonGate(art: Art) {
  const { canvas, random, seen } = art
  const shore = 76
  // The sun is kept inside the gate. At its furthest, 70 and -90, it is about 122 from the gate's
  // centre at 0, 10, and with its size of 30 that makes 152, less than the smallest radius of 158.
  drawSky(art, { horizon: shore, sunX: random.between(-70, 70), sunY: random.between(-90, -30), sunSize: 30 })
  drawHills(art, { y: 20, rise: 20, colour: '#6f97ac', distance: 0.5 })
  drawTrees(art, { kind: 'round', size: 66, count: 13, ground: () => shore, distance: 0.34 })
  const reflect = canvas.mirrored(shore, () => drawHall(art, random.between(-40, 40), shore, random.between(120, 150), { roof: '#4a5866', wall: '#a85a42', tiers: random.pick([1, 2]) }, 0.06))
  const glitter = drawWater(art, shore, { colour: '#6aa596' })
  reflect(0.36)
  glitter()
  canvas.line('M-60 130h0M-20 144h0M46 136h0M84 150h0', seen('#5fa878'), 22)
  canvas.line('M-58 124h0M48 130h0', seen('#ff9db8'), 12)
  const r = random.between(158, 178)
  const wall = `M${at(canvas.left, canvas.top)}H${n(canvas.right)}V${n(canvas.bottom)}H${n(canvas.left)}z`
  // Wall and circle are one path, and the evenodd rule leaves the area inside both unfilled.
  // Without it the wall could cover the whole view drawn before.
  canvas.path(`${wall}M${at(-r, 10)}a${n(r)} ${n(r)} 0 1 0 ${n(2 * r)} 0a${n(r)} ${n(r)} 0 1 0 ${n(-2 * r)} 0z`, canvas.down(seen('#ffffff', 0.05), seen('#f3ecdf'), seen('#d8cdc0')), { rule: 'evenodd' })
  // The rim hides the cut edge: a stroke of 13 at r + 4 covers from r - 2.5 to r + 10.5. The
  // thinner one below joins it at r - 2.5 and goes inward.
  canvas.line(dot(0, 10, r + 4), seen('#6f7884'), 13)
  canvas.line(dot(0, 10, r - 5), seen('#4a525e'), 5, 0.6)
  canvas.band(Math.max(canvas.top, -270), Math.max(canvas.top, -270) + 26, canvas.down(seen('#6f7884'), seen('#4a5563')))
  canvas.band(canvas.bottom - 44, canvas.bottom, canvas.down(seen('#c9beb2'), seen('#a3988f')))
  const side = random.pick([-1, 1])
  if (random.chance(0.5)) {
    drawTree(art, side * 214, canvas.bottom - 20, 210, random.pick(['#d9503a', '#5f9a68', '#ffb0c2']))
  }
  else {
    let leaves = ''
    // All 26 leaves gather in one string and are filled at once, after the stems, so they lie over
    // them.
    for (let i = 0; i < 26; i++)
      leaves += `M${at(side * random.between(170, 260), canvas.bottom - random.between(60, 240))}q${at(side * -16, 4)} ${at(side * -random.between(20, 36), 26)}q${at(side * 22, -4)} ${at(side * 28, -24)}z`
    canvas.line(`M${at(side * 214, canvas.bottom - 30)}v-230M${at(side * 236, canvas.bottom - 30)}v-270`, seen('#5f9a58'), 6)
    canvas.path(leaves, seen('#4f9a5d'))
  }
  drawBranch(art, -side)
}

/** A warm pool among stones and trees, with steam above it. */
export function hotSpring(art: Art) {
  const { canvas, random, seen } = art
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 60 })
  drawHills(art, { y: 10, rise: 40, colour: '#6d9fb4', distance: 0.56 })
  const wood = drawHills(art, { y: 70, rise: 16, colour: art.season.leaf, distance: 0.3 })
  drawTrees(art, { kind: random.pick(['round', 'fir']), size: 74, count: 22, ground: wood, distance: 0.24 })
  // The hall stands on 128 and the grass begins at 116, so the grass drawn next covers its lowest
  // 12 units.
  drawHall(art, -side * 120, 128, 130, { roof: '#5f5a64', wall: '#a56a45', steps: false, tiers: 1 }, 0.1)
  canvas.band(116, canvas.bottom, canvas.down(seen(art.season.grass, 0.1), seen(art.season.leaf)))
  const stones = ['', '']
  for (let i = 0; i < 30; i++) {
    // Thirty stones, 12 degrees apart, go once round the pool. Even and odd ones get different
    // greys, so neighbours differ, and the short random length turns a thick stroke into a longer
    // or rounder stone. They are drawn after the water to cover its edge.
    const angle = i * Math.PI / 15
    stones[i % 2] += `M${at(190 * Math.cos(angle), 198 + 62 * Math.sin(angle))}h${n(random.between(2, 12))}`
  }
  canvas.ellipse(0, 200, 190, 62, canvas.down(seen('#a8ece4'), seen('#3fa8ac')))
  canvas.line('M-90 182h50M20 176h60M-40 214h90M70 226h40M-120 206h30', '#ffffff', 3, 0.6)
  canvas.line(stones[0] ?? '', seen('#a39a98'), 30)
  canvas.line(stones[1] ?? '', seen('#c3bab2'), 26)
  canvas.line('M-90 170q-30-34 0-68t0-68M-20 160q-30-40 0-80t0-80M56 166q-28-36 0-72t0-72M112 176q-20-26 0-52t0-52', '#ffffff', 15, 0.4)
  drawTree(art, side * 214, 196, random.between(190, 250))
}
