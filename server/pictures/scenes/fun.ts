/*
 * Paints four lively places: an amusement park, an animal in a valley, an underwater hall and a
 * stage show. Later shapes cover earlier ones, so the order of calls is the depth of the picture.
 * The park and the valley start from a sky and pass many colours through seen, while the
 * underwater hall and the stage use theirs as written and draw no sky. Where drawHills is used for
 * placing things, its result is a function that gives the ground height at an x.
 */
import type { Art } from '../art'
import { at, box, dot, n } from '../canvas'
import { drawWheel } from '../city'
import { darker, lighter } from '../colour'
import { lamp } from '../light'
import { drawGrass, drawTree, drawTrees } from '../plants'
import { drawSky } from '../sky'
import { drawHills } from '../terrain'

export function themePark(art: Art) {
  const { canvas, random, seen } = art
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 120 })
  drawHills(art, { y: 100, rise: 14, colour: '#7fa9bc', distance: 0.5 })
  const castle = canvas.down(seen('#fff4fb'), seen('#e3c4ea'))
  // Inside the callback the castle stands on 0 and rises into negative numbers, so scale and
  // position can change without touching the paths. The wheel below uses -side, which keeps the
  // two on opposite halves.
  canvas.placed(side * 118, 184, { scale: 1.05 }, () => {
    canvas.path(`${box(-62, -86, 124, 86)}${box(-70, -130, 28, 130)}${box(42, -130, 28, 130)}${box(-18, -168, 36, 168)}`, castle)
    canvas.path('M-76-130L-56-186L-36-130zM36-130L56-186L76-130zM-26-168L0-236L26-168z', canvas.down(seen('#6c8cf5'), seen('#4257b8')))
    canvas.path('M-15 0v-30a15 15 0 0 1 30 0V0zM-6-130a6 9 0 0 1 12 0v14h-12zM-60-104a4 7 0 0 1 8 0v10h-8zM52-104a4 7 0 0 1 8 0v10h-8z', art.light.night ? lamp : seen('#7a5a8f'))
    canvas.path('M0-236v-18l18 6l-18 7M-56-186v-14l14 5l-14 6M56-186v-14l14 5l-14 6', '#ff7a6b')
  })
  drawWheel(art, -side * 84, 40, random.between(112, 130))
  drawTrees(art, { kind: 'round', size: 52, count: 19, ground: () => 196 })
  canvas.band(192, canvas.bottom, canvas.down(seen('#ffe9c8'), seen('#f3c8a4')))
  const balloons = ['#ff7a6b', '#ffc94d', '#5bb8f5', '#c48bf0', '#58cfa5'] as const
  for (let i = 0; i < 5; i++) {
    const [x, y] = [random.between(-250, 250), random.between(-230, -90)]
    canvas.line(`M${at(x, y + 20)}q-5 14 0 30`, '#ffffff', 1.5, 0.7)
    // There are five balloons and five colours, so i picks a different colour each time and the
    // fallback is not reached.
    canvas.ellipse(x, y, 14, 18, balloons[i] ?? balloons[0], 0.95)
  }
  // The tents cannot touch. Their centres are at least 150 apart, the shift of 14 each way can
  // take 28 off that, and a roof is 120 * 0.9 = 108 wide, which leaves 14.
  for (const x of [-170, -20, 140]) {
    canvas.placed(x + random.between(-14, 14), 258, { scale: 0.9 }, () => {
      canvas.path('M-52 0V-46H52V0z', seen('#fff8ee'))
      canvas.path('M-60-42Q-30-58 0-92Q30-58 60-42z', seen(random.pick(balloons)))
      canvas.path('M-22-42Q-12-62 0-92Q12-62 22-42z', '#ffffff', { opacity: 0.7 })
    })
  }
}

/** An animal in a green valley. */
export function zoo(art: Art, animal: 'panda' | 'giraffe') {
  const { canvas, random, seen } = art
  drawSky(art, { horizon: 90 })
  const back = drawHills(art, { y: 50, rise: 22, colour: art.season.leaf, distance: 0.45 })
  drawTrees(art, { kind: 'round', size: 62, count: 20, ground: back, distance: 0.38 })
  drawHills(art, { y: 130, rise: 12, colour: art.season.grass, distance: 0.08 })
  canvas.placed(random.between(-20, 20), 214, { scale: 1.25, flip: random.chance(0.5) }, () => {
    if (animal === 'panda') {
      canvas.path(`${dot(-36, -116, 15)}${dot(36, -116, 15)}M-70 0Q-86-60-44-62H44Q86-60 70 0z`, seen('#2c2b3c'))
      canvas.ellipse(0, -26, 46, 36, seen('#ffffff'))
      canvas.ellipse(0, -84, 52, 44, canvas.down('#ffffff', seen('#e2e4ee')))
      canvas.path('M-34-86Q-36-104-20-102Q-8-98-14-82Q-26-70-34-86zM34-86Q36-104 20-102Q8-98 14-82Q26-70 34-86zM-8-72H8L0-64z', seen('#2c2b3c'))
      // A stroke of no length shows as a round dot as wide as the line, given round line ends. The
      // eyes here and the giraffe's spots are made that way.
      canvas.line('M-20-90h0M20-90h0', '#ffffff', 5)
      canvas.path(`${dot(-40, -6, 18)}${dot(40, -6, 18)}`, seen('#2c2b3c'))
      canvas.line('M-4-30L40-78M24-60l16-2', seen('#4f9d5d'), 6)
    }
    else {
      canvas.path('M-66 0V-60Q-66-92-30-92H4L34-190Q38-204 56-202L84-190Q88-182 78-178L56-176L44-70V0H30V-50H-50V0z', canvas.down(seen('#ffcf70'), seen('#eda548')))
      canvas.line('M44-204v-14M54-204v-14', seen('#8a5638'), 5)
      canvas.line('M-48-74h0M-24-66h0M2-76h0M24-60h0M30-96h0M40-126h0M48-154h0M-40-48h0M-4-46h0', seen('#c77a3c'), 15)
      canvas.line('M60-190h0', '#2c2b3c', 6)
    }
  })
  // This hill comes after the animal and so lies in front of it. The trees ask it for its height
  // and stand 6 below the ridge, so their feet do not float.
  const front = drawHills(art, { y: 232, rise: 10, colour: art.season.leaf })
  drawTree(art, -214, front(-214) + 6, 190)
  drawTree(art, 236, front(236) + 6, 140)
  drawGrass(art, 50)
}

/** Ships and sea beasts: the aquarium's blue hall. */
export function aquarium(art: Art) {
  const { canvas, random } = art
  canvas.band(canvas.top, canvas.bottom, canvas.down('#7fe3ea', '#2fa4d0', '#1c5fa6', '#16336f'))
  canvas.path('M-160-400L-60-400L60 400H-260zM60-400L120-400L330 400H170z', '#ffffff', { opacity: 0.1 })
  // Two strings gather the fish by even and odd i, 13 in each. The whole shoal then takes two
  // paths, one for each colour, instead of 26.
  const shoal = ['', '']
  for (let i = 0; i < 26; i++) {
    const [x, y, s] = [random.between(-280, 280), random.between(-220, 130), random.between(0.7, 1.3)]
    // The relative steps add up to nothing, so the fish closes where it began. With s = 1 the back
    // runs 26 to the right, the tail fans out to 35 and is 12 high, and the belly returns by 26,
    // so the fish looks to the left.
    shoal[i % 2] += `M${at(x, y)}q${at(12 * s, -10 * s)} ${at(26 * s, 0)}l${at(9 * s, -6 * s)}v${n(12 * s)}l${at(-9 * s, -6 * s)}q${at(-14 * s, 10 * s)} ${at(-26 * s, 0)}z`
  }
  canvas.path(shoal[0] ?? '', '#ffd166')
  canvas.path(shoal[1] ?? '', '#ff8f7a')
  canvas.placed(0, -10, { scale: random.between(1.1, 1.3), flip: random.chance(0.5), turn: random.between(-10, 6) }, () => {
    canvas.path('M-140 10Q-110-50-20-52Q70-54 112-8Q134-6 160-40Q168-22 156-4Q170 8 172 24Q138 18 112 18Q40 60-40 52Q-120 48-140 10z', canvas.down('#6f9fe0', '#2d5cae'))
    canvas.path('M-138 16Q-70 34 20 26Q70 22 100 22Q40 58-40 52Q-116 46-138 16z', '#e6f4ff')
    canvas.path('M-40 30Q-30 76 14 84Q10 50-2 28z', '#2d5cae')
    canvas.line('M-96-2h0', '#13264f', 9)
  })
  const coral = ['#ff8fa3', '#ffb86b', '#c98bf0'] as const
  for (let i = 0; i < 9; i++) {
    const [x, s] = [-270 + i * 66, random.between(0.8, 1.5)]
    canvas.line(`M${at(x, 310)}v${n(-60 * s)}M${at(x, 290)}q${at(-24 * s, -10)} ${at(-22 * s, -44 * s)}M${at(x, 284)}q${at(22 * s, -8)} ${at(22 * s, -36 * s)}`, random.pick(coral), 11)
  }
  // The sand goes on last because the corals start at 310, below its edge, and it hides where they
  // end.
  canvas.path(`M${at(canvas.left, 292)}Q0 262 ${at(canvas.right, 290)}V${n(canvas.bottom)}H${n(canvas.left)}z`, '#f3d9a4')
}

/** A show in the evening: lights on a stage, and heads before it. */
export function stage({ canvas, random }: Art) {
  // The three colours are picked as one set. Picking them singly could put a glow with a cloth it
  // was not matched to.
  const [dark, cloth, glow] = random.pick([['#1f1a4a', '#c9344a', '#ffd27a'], ['#132a52', '#8a3fb0', '#8fe6f0'], ['#2c1440', '#d9502f', '#ffc0d8']] as const)
  canvas.band(canvas.top, canvas.bottom, canvas.down(dark, lighter(dark, 0.2), dark))
  canvas.circle(0, 10, 230, canvas.round([glow, 0.8], [glow, 0.25], [glow, 0]))
  canvas.path('M-190-330L-60 150H60zM190-330L60 150H-60zM0-330L-130 150H130z', glow, { opacity: 0.16 })
  const x = random.between(-20, 20)
  canvas.path(`M${at(x - 150, 150)}Q${at(x - 110, 60)} ${at(x - 70, 84)}T${at(x, 20)}T${at(x + 80, 80)}T${at(x + 150, 150)}z`, lighter(dark, 0.3))
  // Each row holds a place and a size, so the zeros do not come into use; they give the two names
  // a plain number type.
  for (const [place = 0, size = 0] of [[-74, 0.9], [0, 1.2], [74, 0.9]]) {
    canvas.placed(x + place, 158, { scale: size, flip: random.chance(0.5) }, () => {
      canvas.path('M-30 0Q-20-52-8-66H8Q20-52 30 0zM-9-80a9 10 0 1 1 18 0a9 10 0 1 1-18 0', lighter(cloth, 0.35))
      canvas.line('M-6-60Q-34-70-46-96M6-60Q34-64 52-44', lighter(cloth, 0.35), 8)
    })
  }
  canvas.path(`M${at(canvas.left, 156)}H${n(canvas.right)}V196H${n(canvas.left)}z`, canvas.down(lighter(glow, 0.3), darker(cloth, 0.3)))
  for (const side of [-1, 1]) {
    // Both curtains come from one path, mirrored by side. The inner edge swings from 96 at the top
    // out to 214 at height 60 and back to 206 at the floor, and the factor 1.01 carries the outer
    // edge just past the picture.
    canvas.path(`M${at(side * canvas.right * 1.01, canvas.top)}H${n(side * 96)}Q${at(side * 130, 20)} ${at(side * 214, 60)}Q${at(side * 196, 120)} ${at(side * 206, 172)}H${n(side * canvas.right * 1.01)}z`, canvas.across(cloth, darker(cloth, 0.4), lighter(cloth, 0.1), darker(cloth, 0.3)))
    canvas.line(`M${at(side * 190, 62)}H${n(side * canvas.right)}`, '#f3c45c', 9)
  }
  // The upper cloth is 50 deep but does not hang below -196. With the top at -300 it ends at -250;
  // with the top at -220 it ends at -196 and is 24 deep.
  canvas.band(canvas.top, Math.min(-196, canvas.top + 50), canvas.down(cloth, darker(cloth, 0.3)))
  let crowd = ''
  // The loop runs 30 past the right edge so that no gap opens there. The last place is at worst 54
  // short of right + 30, that is right - 24, and its shoulder reaches 26 further, to right + 2.
  for (let place = canvas.left; place < canvas.right + 30; place += random.between(40, 54))
    crowd += `M${at(place - 26, canvas.bottom)}q0-50 26-52t26 52M${at(place - 14, canvas.bottom - 62)}a14 15 0 1 0 28 0a14 15 0 1 0-28 0`
  canvas.path(crowd, darker(dark, 0.4))
}
