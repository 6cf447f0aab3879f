/*
 * Builds a portrait from a seed and returns it as the canvas's text. The seed starts one sequence
 * of random choices, which picks skin, hair, cut and ground and then passes through the helpers
 * for clothes, features and extras, so the order of the calls settles both the choices and what
 * covers what. The layers go from back to front: ground, hair behind the head, clothes and neck,
 * ears, head, features, the hair over the brow, and last glasses, a hat or a bow.
 */
import type { Art } from './art'
import { startArt } from './art'
import { dot } from './canvas'
import { darker, lighter } from './colour'

/** Skins with the hair that goes with them. */
const looks = [
  ...['#ffe0c7', '#fcd6b4', '#f9cfa8', '#f6c79e', '#f0bd90'].map(skin => ({ skin, hairs: ['#2b2530', '#2b2530', '#3d2c2a', '#4a332c', '#7a4a34', '#d9d5dc'] })),
  { skin: '#ffe3d0', hairs: ['#8f5a36', '#d9a050', '#b5533c'] },
  { skin: '#dba070', hairs: ['#2b2530', '#3d2c2a', '#5d3d2e'] },
  { skin: '#a56c48', hairs: ['#2b2530', '#33262a'] },
  { skin: '#7d4f34', hairs: ['#2b2530', '#241f28'] },
]
const clothes = ['#3a7bfd', '#ff7a59', '#2fa58c', '#f7b733', '#7a5fd0', '#f0f3f8', '#3b4a66', '#e8577e'] as const
const grounds = ['#bfe0ff', '#ffd9c2', '#c9f0dc', '#ffe9a8', '#dccffb', '#ffc9d6', '#b5e6ea', '#d5deea'] as const

/** What lies behind the head, and what falls over the brow. */
interface Hair { back?: string, front: string }

/**
 * The fronts drawn as outlines reach x ±136 or ±138, the edge of the head or just past it, so that
 * no skin shows beside them. A change to the head's outline needs a look at these too.
 */
const hairCuts: readonly Hair[] = [
  { front: 'M-138-20Q-160-190 0-192Q160-190 138-20Q128-84 92-104Q20-80-56-112Q-118-92-138-20z' },
  { front: 'M-138-16Q-166-150-96-178Q-30-220 60-194Q160-176 138-16Q126-70 104-92Q70-72 20-112Q-70-60-112-84Q-130-60-138-16z' },
  { back: 'M-150-30Q-160-196 0-196T150-30V150Q160 206 96 200H-96Q-160 206-150 150z', front: 'M-138-6Q-152-184 0-186T138-6Q116-70 30-122Q-40-60-118-56Q-132-40-138-6z' },
  { back: 'M-152-20Q-164-200 0-200T152-20V60Q150 112 96 108H-96Q-150 112-152 60z', front: 'M-138-14Q-150-182 0-184T138-14L124-62H-124z' },
  { back: `${dot(0, -204, 62)}`, front: 'M-138-14Q-150-180 0-182T138-14Q112-96 0-122Q-112-96-138-14z' },
  { back: `${dot(-148, -96, 56)}${dot(148, -96, 56)}`, front: 'M-138-14Q-150-180 0-182T138-14Q116-84 0-134Q-116-84-138-14z' },
  { back: `${dot(-110, -90, 76)}${dot(-44, -150, 82)}${dot(44, -150, 82)}${dot(110, -90, 76)}${dot(-138, -14, 56)}${dot(138, -14, 56)}`, front: `${dot(-92, -106, 42)}${dot(-34, -128, 46)}${dot(34, -128, 46)}${dot(92, -106, 42)}` },
  { back: 'M90-120Q236-130 206 60Q196 120 160 150Q176 20 110-40z', front: 'M-138-10Q-154-184 0-186T138-10Q120-90 60-126Q-20-70-116-70Q-132-50-138-10z' },
  { front: 'M-136-40Q-140-172 0-176T136-40Q128-100 84-126H-84Q-128-100-136-40z' },
  { back: 'M-146-30Q-170-190 0-198T146-30Q180 40 150 90Q184 150 130 196Q100 210 90 160H-90Q-100 210-130 196Q-184 150-150 90Q-180 40-146-30z', front: 'M-138-6Q-152-184 0-186T138-6Q128-80 0-132Q-128-80-138-6z' },
]

/** A friendly face that is easy to tell from others when it is very small. */
export function drawFace(seed: string) {
  const art = startArt({ seed: `face ${seed}`, aspect: 1 })
  const { canvas, random } = art
  const { skin, hairs } = random.pick(looks)
  // Hair is picked from the list that belongs to the skin; a shade that stands there twice has two
  // chances.
  const hair = random.pick(hairs)
  const cut = random.pick(hairCuts)
  const ground = random.pick(grounds)
  const shade = darker(skin, 0.16)

  canvas.band(-300, 300, canvas.down(lighter(ground, 0.35), ground))
  canvas.circle(random.pick([-150, 150]), -120, 210, '#ffffff', 0.22)
  // Head, hair, clothes and extras share this one frame, which keeps their paths in line; the
  // ground stays outside it.
  canvas.placed(0, 30, { scale: 1.12 }, () => {
    if (cut.back)
      canvas.path(cut.back, canvas.down(hair, darker(hair, 0.25)))
    drawClothes(art, shade)
    // The ears are centred on the head's edge at x ±136, and the head painted next covers their
    // inner halves.
    canvas.path(dot(-136, 12, 26) + dot(136, 12, 26), shade)
    canvas.path('M-136-40Q-136-172 0-172T136-40V10Q132 138 0 140T-136 10z', canvas.down(lighter(skin, 0.12), skin))
    drawFeatures(art, skin, hair)
    canvas.path(cut.front, canvas.down(lighter(hair, 0.16), hair))
    drawExtras(art, cut)
  })
  return canvas.toString()
}

function drawClothes({ canvas, random }: Art, neck: string) {
  const colour = random.pick(clothes)
  canvas.path('M-214 280Q-210 176-100 160H100Q210 176 214 280z', canvas.down(lighter(colour, 0.14), darker(colour, 0.1)))
  // The neck goes over the garment and under the collar, in the same shade as the ears.
  canvas.path('M-44 100H44V164Q0 208-44 164z', neck)
  // A 3 matches no branch and leaves the neckline plain.
  const collar = random.whole(0, 3)
  if (collar === 0)
    canvas.path('M-52 150L0 206L-44 236L-84 164zM52 150L0 206L44 236L84 164z', lighter(colour, 0.5))
  else if (collar === 1)
    canvas.line('M-60 158Q0 226 60 158', lighter(colour, 0.45), 17)
  else if (collar === 2)
    canvas.path('M-70 138Q0 190 70 138L86 176Q0 236-86 176z', random.pick(['#ffffff', '#ff7a59', '#f7b733', '#3b4a66']))
}

function drawFeatures({ canvas, random }: Art, skin: string, hair: string) {
  const ink = '#33242e'
  canvas.path(dot(-84, 46, 25) + dot(84, 46, 25), '#ff7d72', { opacity: 0.3 })
  // About one face in four has eyes closed in two arcs, the others have dots.
  if (random.chance(0.24))
    canvas.line('M-74 6q20-22 40 0M34 6q20-22 40 0', ink, 11)
  else canvas.path(dot(-54, 2, 14) + dot(54, 2, 14), ink)
  // The brows take their tone from the hair, so they fit it without a choice of their own.
  canvas.line('M-80-38q24-16 48-4M32-42q24-12 48 4', darker(hair, 0.1), 9, 0.85)
  canvas.line('M-4 26q8 10 14 0', darker(skin, 0.3), 8)
  if (random.chance(0.6))
    canvas.path('M-42 62Q0 76 42 62Q34 108 0 108T-42 62z', '#ffffff')
  else
    canvas.line('M-34 70Q0 102 34 70', darker(skin, 0.55), 11)
}

function drawExtras({ canvas, random }: Art, cut: Hair) {
  // 0 to 2 are glasses, 3 to 5 hats and 6 a bow; a higher number adds nothing.
  const extra = random.whole(0, 9)
  // Drawn apart from the garment's colour, so a hat may or may not match it.
  const colour = random.pick(clothes)
  if (extra < 3) {
    // 0 gives square glasses, 1 and 2 round ones, and only 1 has the brown frame.
    canvas.line(extra === 0 ? 'M-96-26H-20V34H-96zM20-26H96V34H20zM-20-4H20' : `${dot(-56, 4, 40)}${dot(56, 4, 40)}M-16-2q16-12 32 0`, extra === 1 ? '#c9803c' : '#2f2a3c', 9)
  }
  else if (extra === 3) {
    canvas.path('M-146-74Q-140-216 0-218T146-74z', canvas.down(lighter(colour, 0.2), colour))
    canvas.path('M-150-92Q0-130 190-84Q214-70 176-62Q20-96-150-62z', darker(colour, 0.18))
  }
  else if (extra === 4) {
    canvas.path('M-112-92Q-104-222 0-222T112-92z', '#f6d9a0')
    canvas.ellipse(0, -92, 216, 34, canvas.down('#fbe6b8', '#e3b96e'))
    canvas.path('M-113-108Q0-84 113-108L108-140Q0-116-108-140z', colour)
  }
  else if (extra === 5) {
    // The bobble is painted before the hat, which hides its lower edge.
    canvas.circle(0, -226, 34, lighter(colour, 0.5))
    canvas.path('M-144-74Q-140-216 0-218T144-74z', canvas.down(lighter(colour, 0.2), colour))
    canvas.path('M-152-112Q0-146 152-112V-66Q0-100-152-66z', lighter(colour, 0.4))
  }
  else if (extra === 6 && cut.back) {
    canvas.path('M96-150Q66-196 62-150Q58-112 96-134Q134-112 130-150Q126-196 96-150z', '#ff6f7d')
  }
}
