/*
 * Paints travel scenes: a station, a railway, an airport, views from the air and a cable car.
 * Backgrounds come first and the vehicle or window frame later, with cloud, ground or trees often
 * laid over its lower parts. Vehicles that can face both ways are drawn in one direction inside
 * canvas.placed, whose flip mirrors the whole group, so coordinates in there refer to the
 * unmirrored drawing. At night, window and lamp fills switch to warm colours that bypass seen,
 * while daytime colours mostly go through it.
 */
import type { Art } from '../art'
import { at, box, n, polygon } from '../canvas'
import { drawBlocks, drawPlane } from '../city'
import { darker, lighter } from '../colour'
import { lamp } from '../light'
import { drawTrees } from '../plants'
import { drawCloud, drawMist, drawSky } from '../sky'
import { drawCloudSea, drawHills, drawKarst, drawPeaks } from '../terrain'

export function station(art: Art) {
  const { canvas, random, seen, light } = art
  drawSky(art, { horizon: 140 })
  drawBlocks(art, { y: 120, height: 130, distance: 0.6, width: 36 })
  const glass = light.night ? canvas.down('#ffe9b8', '#f4b16c') : canvas.down(seen('#d6ecf6'), seen('#8dbbd4'))
  const style = random.whole(0, 2)
  if (style === 0) {
    canvas.path('M-250 140V40Q0-90 250 40V140z', glass)
    canvas.path('M-280 46Q0-116 280 46L250 46Q0-74-250 46z', seen('#f5f7fb'))
  }
  else if (style === 1) {
    canvas.path(`${box(-240, 30, 480, 110)}${box(-70, -50, 140, 190)}`, canvas.down(seen('#f6ead6'), seen('#d9c3a6')))
    canvas.path('M-84-48L0-96L84-48zM-250 32H-70V18H-244zM250 32H70V18H244z', seen('#6d86a4'))
    canvas.path('M-44 140V50a44 44 0 0 1 88 0v90z', glass)
  }
  else {
    canvas.path(polygon([[-250, 140], [-230, 20], [230, 20], [250, 140]]), glass)
    canvas.path('M-290 26L-200-24Q0-60 200-24L290 26z', canvas.down(seen('#f3f6fb'), seen('#b4c4da')))
  }
  let frames = ''
  // The frames fall at -220, -180 and so on to 220, never on 0, so a limit of 0 keeps all twelve.
  // Style 1 has a tower with sides at -70 and 70; its limit of 80 drops the frames at 20 and 60 on
  // either side.
  for (let x = -220; x <= 220; x += 40)
    frames += Math.abs(x) > (style === 1 ? 80 : 0) ? `M${at(x, 44)}V138` : ''
  canvas.line(frames, seen('#ffffff'), 4, 0.75)
  // The dial and the hands share a centre, y -20 on the tower and -6 otherwise, so the two lines
  // must change together.
  canvas.circle(0, style === 1 ? -20 : -6, 23, '#ffffff')
  canvas.line(style === 1 ? 'M0-20V-34M0-20h10' : 'M0-6V-20M0-6h10', '#33507c', 3.5)
  canvas.band(138, canvas.bottom, canvas.down(seen('#cfd6de'), seen('#8e9bb0')))
  canvas.line(`M${at(canvas.left, 246)}H${n(canvas.right)}M${at(canvas.left, 262)}H${n(canvas.right)}`, seen('#5b6780'), 4)
  const stripe = random.pick(['#3a7bfd', '#e4533f', '#2fa58c', '#f2a33c'])
  // The nose is drawn pointing right. The underside, at 4 * 1.05 below 240, comes to about y 244
  // and meets the upper rail, a stroke 4 wide centred on 246.
  canvas.placed(random.between(-20, 20), 240, { flip: random.chance(0.5), scale: 1.05 }, () => {
    canvas.path(`M-400-64H96Q176-62 216-14Q222 2 200 4H-400z`, canvas.down('#ffffff', seen('#dfe6f0')))
    canvas.path('M-400-18H212Q222 2 200 4H-400z', seen(stripe))
    canvas.path('M112-54Q160-46 186-26H128Q112-28 112-54z', seen('#26395c'))
    let windows = ''
    // The last window starts at 70 and ends at 98, short of the windscreen at 112.
    for (let x = -370; x < 90; x += 40)
      windows += box(x, -50, 28, 20)
    canvas.path(windows, light.night ? lamp : seen('#33507c'))
  })
}

/** A fast train on a viaduct through the country. */
export function railway(art: Art) {
  const { canvas, random, seen, light } = art
  drawSky(art, { horizon: 60 })
  const land = random.whole(0, 2)
  if (land === 0)
    drawPeaks(art, { y: 70, rise: 210, colour: '#6384b0', distance: 0.4 }, { snow: random.pick([0, 0.42]) })
  else if (land === 1)
    drawKarst(art, { y: 80, rise: 200, colour: '#4f8f96', distance: 0.44 })
  else drawBlocks(art, { y: 90, height: 170, distance: 0.5, width: 36 })
  drawMist(art, 70, 100)
  const hill = drawHills(art, { y: 104, rise: 18, colour: art.season.leaf, distance: 0.26 })
  drawTrees(art, { kind: 'round', size: 50, count: 20, ground: hill, distance: 0.2 })
  drawHills(art, { y: 190, rise: 16, colour: art.season.grass, distance: 0.08 })
  const stripe = random.pick(['#3a7bfd', '#e4533f', '#2fa58c', '#f2a33c'])
  // The train's underside and the top of the viaduct both lie on this line, so they move together.
  const deck = 112
  const reach = random.between(60, 170)
  canvas.placed(0, 0, { flip: random.chance(0.5) }, () => {
    // The train runs back a full canvas width from the centre, which keeps its tail out of the
    // picture whichever way the group is flipped.
    const far = -canvas.width
    canvas.path(`M${at(far, deck - 52)}H${n(reach - 74)}Q${at(reach - 10, deck - 48)} ${at(reach + 24, deck - 14)}Q${at(reach + 28, deck - 2)} ${at(reach + 10, deck)}H${n(far)}z`, canvas.down('#ffffff', seen('#d5dfec')))
    canvas.path(`M${at(far, deck - 16)}H${n(reach + 22)}Q${at(reach + 28, deck - 2)} ${at(reach + 10, deck)}H${n(far)}z`, seen(stripe))
    canvas.path(`M${at(reach - 58, deck - 45)}Q${at(reach - 20, deck - 40)} ${at(reach, deck - 24)}H${n(reach - 44)}Q${at(reach - 58, deck - 26)} ${at(reach - 58, deck - 45)}z`, seen('#26395c'))
    let windows = ''
    // Windows are laid from the nose backwards because reach varies. The first ends at reach - 77,
    // just behind reach - 74, where the roof begins to curve down.
    for (let x = reach - 100; x > far; x -= 34)
      windows += box(x, deck - 42, 23, 15)
    canvas.path(windows, light.night ? lamp : seen('#33507c'))
    canvas.path(box(-canvas.width, deck, canvas.width * 2, 17), canvas.down(seen('#e9e4dc'), seen('#b3aca8')))
    let piers = ''
    for (let x = -canvas.width; x < canvas.width; x += 118)
      piers += polygon([[x - 22, deck + 16], [x + 22, deck + 16], [x + 11, deck + 36], [x + 13, 270], [x - 13, 270], [x - 11, deck + 36]])
    canvas.path(piers, canvas.across(seen('#ded8d0'), seen('#c9c2bc')))
  })
  const front = drawHills(art, { y: 242, rise: 14, colour: art.season.leaf })
  drawTrees(art, { kind: random.pick(['round', 'fir']), size: 76, count: 10, ground: front })
}

export function airport(art: Art) {
  const { canvas, random, seen, light } = art
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 130, clouds: 0, sunX: -side * random.between(60, 160), sunY: random.between(-20, 60), sunSize: 46 })
  for (const [x = 0, y = 0, scale = 0] of [[-150, -150, 1.2], [170, -60, 1.5], [-210, 10, 0.9]])
    drawCloud(art, x * side + random.between(-30, 30), y, scale)
  drawHills(art, { y: 116, rise: 18, colour: '#6f93b4', distance: 0.5 })
  const glass = light.night ? canvas.down('#ffe9b8', '#f0a868') : canvas.down(seen('#cfe6f4'), seen('#7fa9c6'))
  canvas.path('M-300 170V128Q-170 84-40 118T210 112T320 126V170z', glass)
  canvas.path('M-310 132Q-170 74-40 110T210 104T330 122V112Q240 92 130 92T-60 96T-310 112z', seen('#ffffff'))
  canvas.path(`${polygon([[side * 190 - 11, 170], [side * 190 - 7, 36], [side * 190 + 7, 36], [side * 190 + 11, 170]])}`, seen('#e4eaf2'))
  // The parts of the tower overlap to avoid gaps: the cab reaches down to 38 while the shaft
  // starts at 36, and the cap ends at 7, below the cab's top at 6.
  canvas.path(polygon([[side * 190 - 30, 6], [side * 190 + 30, 6], [side * 190 + 20, 38], [side * 190 - 20, 38]]), light.night ? lamp : seen('#3f6a96'))
  canvas.path(box(side * 190 - 32, -2, 64, 9), seen('#ffffff'))
  canvas.band(168, canvas.bottom, canvas.down(seen(art.season.grass, 0.1), seen(art.season.leaf)))
  canvas.path(polygon([[-60, 176], [0, 176], [190, canvas.bottom], [-230, canvas.bottom]]), canvas.down(seen('#9aa6b8'), seen('#65718a')))
  // The dashes lengthen from 12 to 18 to 28 towards the viewer and drift right from -29 to -21,
  // following the runway's middle, which moves from -30 at the top to -20 at the bottom.
  canvas.line('M-29 184L-28 196M-27 208L-25 226M-24 240L-21 268', '#ffffff', 6, 0.85)
  drawPlane(art, -side * random.between(0, 30), random.between(-60, -20), random.between(1.15, 1.4), -side * random.between(8, 15) * (side === 1 ? 1 : 1))
}

/** A plane over a sea of cloud. */
export function aboveClouds(art: Art) {
  const { canvas, random } = art
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 110, clouds: 2, birds: false, sunX: -side * random.between(70, 170), sunY: random.between(-30, 70), sunSize: random.between(34, 56) })
  drawCloudSea(art, 96, 20, 0.6)
  // Sits between two cloud layers so that the next one can cover the feet of the peaks.
  if (random.chance(0.6))
    drawPeaks(art, { y: 190, rise: 130, colour: '#6f8fc0', distance: 0.3 }, { snow: 0.6, count: 3, peak: side * 150 })
  drawCloudSea(art, 150, 30, 0.85)
  canvas.placed(0, 0, { flip: side < 0 }, () => {
    const [x, y] = [random.between(-20, 30), random.between(-50, 10)]
    // The trail shares x and y with the plane so that both move as one. It widens from 10 behind
    // the plane to 26 at the far end, 300 beyond the canvas edge, and fades from 0.7 to nothing on
    // the way.
    canvas.path(polygon([[x - 110, y + 44], [x - 118, y + 54], [-canvas.right - 300, y + 196], [-canvas.right - 300, y + 170]]), canvas.across(['#ffffff', 0], ['#ffffff', 0.7]))
    drawPlane(art, x, y, random.between(1.25, 1.5), -20)
  })
  drawCloudSea(art, 226, 40, 0.96)
}

/** The wing and the evening sky through a cabin window. */
export function cabinWindow(art: Art) {
  const { canvas, random, seen, light } = art
  const side = random.pick([-1, 1])
  drawSky(art, { horizon: 110, clouds: 3, birds: false, sunX: -side * random.between(20, 70), sunY: random.between(-60, 40) })
  drawCloudSea(art, 90, 20, 0.7)
  canvas.placed(0, 0, { flip: side < 0 }, () => {
    canvas.path('M230 178L-50 70L-76 24L-62 22L-26 56L240 100z', canvas.across(seen('#f4f7fb'), seen('#aebdd2')))
    // Reuses four corners of the wing outline above, so reshaping the wing means editing both
    // paths.
    canvas.path('M-76 24L-62 22L-26 56L-50 70z', seen(random.pick(['#3a7bfd', '#e4533f', '#f2a33c'])))
    canvas.line('M-26 68L230 152', seen('#8395b0'), 3, 0.7)
  })
  drawCloudSea(art, 150, 26, 0.95)
  const frame = 'M-182-70Q-182-252 0-252T182-70V84Q182 264 0 264T-182 84z'
  const wall = `M${at(canvas.left, canvas.top)}H${n(canvas.right)}V${n(canvas.bottom)}H${n(canvas.left)}z`
  const cabin = light.night ? '#7f8bb0' : '#f2ece4'
  // With the even-odd rule, a point inside both the wall rectangle and the frame outline counts as
  // outside, which leaves the window as a hole. The view must therefore be painted first, and this
  // wall then trims it to the window.
  canvas.path(`${wall}${frame}`, canvas.down(lighter(cabin, 0.3), cabin, darker(cabin, 0.12)), { rule: 'evenodd' })
  // Two strokes on the same outline make the rim: the lighter one, 17 wide, leaves (26 - 17) / 2 =
  // 4.5 of the darker showing on either side. They also cover the cut edge of the wall.
  canvas.line(frame, darker(cabin, 0.16), 26)
  canvas.line(frame, lighter(cabin, 0.6), 17)
  canvas.path('M-170-74Q-170-240 0-240T170-74V-160H-170z', lighter(cabin, 0.4), { opacity: 0.92 })
  canvas.line('M-30-174H30', darker(cabin, 0.25), 6)
}

/** Gondolas over the mountains. */
export function cableCar(art: Art) {
  const { canvas, random, seen } = art
  const flip = random.chance(0.5)
  drawSky(art, { horizon: 130 })
  drawPeaks(art, { y: 90, rise: 240, colour: '#6d8db6', distance: 0.44 }, { snow: random.chance(0.5) ? 0.4 : 0, count: 4 })
  drawMist(art, 90, 100)
  const hill = drawHills(art, { y: 170, rise: 36, colour: '#3a7f72', distance: 0.18 })
  drawTrees(art, { kind: 'fir', size: 66, count: 24, ground: hill, colour: '#3a7f72', distance: 0.1 })
  const colour = random.pick(['#f0583e', '#ffb43d', '#3a7bfd'])
  canvas.placed(0, 0, { flip }, () => {
    canvas.line(`M${at(canvas.left, 40)}L${at(canvas.right, -190)}`, seen('#33415c'), 3)
    // Gondolas shrink as they climb to the right, from 1.35 to 0.55, so the cable seems to lead
    // away from the viewer.
    for (const [x = 0, scale = 0] of [[-20, 1.35], [150, 0.8], [250, 0.55]]) {
      // Puts the top of the hanger on the cable. -75 is halfway between the cable's ends at 40 and
      // -190, and 0.383 is its climb per unit of x, so the car at 150 hangs from about -132. The
      // figure fits a canvas about 230 / 0.383 = 600 wide and centred on 0; with another width or
      // other cable ends the cars would leave the line.
      canvas.placed(x, -75 - x * 0.383, { scale }, () => {
        canvas.line('M0 0V34', seen('#33415c'), 4)
        canvas.path('M-36 40Q-36 32-26 32H26Q36 32 36 40V82Q34 98 20 98H-20Q-34 98-36 82z', canvas.down(seen(lighter(colour, 0.15)), seen(darker(colour, 0.12))))
        canvas.path('M-28 44H-3V70H-28zM3 44H28V70H3z', seen('#d9f0fa'))
      })
    }
  })
  drawTrees(art, { kind: 'fir', size: 124, count: 9, ground: () => canvas.bottom + 16, colour: '#245c58', gap: 70 })
}
