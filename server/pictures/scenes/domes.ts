/*
 * Draws one building with spires or domes on a paved square, in three styles that share the sky,
 * trees and ground. The layers go on from back to front: sky, far trees, the building, then the
 * paving and two near trees. The walls stand on 180 while the paving begins at 178, so the paving
 * has to come after them to hide their feet.
 */
import type { Art } from '../art'
import { box, dot } from '../canvas'
import { lamp } from '../light'
import { drawTree, drawTrees } from '../plants'
import { drawSky } from '../sky'

/** A church or a domed prayer hall on its square. */
export function dome(art: Art, style: 'church' | 'mosque' | 'onion') {
  const { canvas, random, seen, light } = art
  drawSky(art, { horizon: 180 })
  drawTrees(art, { kind: 'round', size: 60, count: 18, ground: () => 136, distance: 0.45 })
  const glow = light.night ? lamp : seen('#5b4a5c')
  if (style === 'church') {
    const wall = canvas.across(seen('#f6ead4'), seen('#dcc09c'), seen('#a98774'))
    canvas.path(`${box(-66, -20, 132, 200)}${box(-108, -70, 48, 250)}${box(60, -70, 48, 250)}M-66-18L0-84L66-18z`, wall)
    canvas.path('M-114-68L-84-190L-54-68zM54-68L84-190L114-68z', canvas.across(seen('#7f9cae'), seen('#4a637c')))
    canvas.line('M-84-190v-20M-91-202h14M84-190v-20M77-202h14', seen('#e8c25a'), 3.5)
    canvas.path(`M-24 180v-52q4-26 24-34q20 8 24 34v52zM-92-8v-26q8-14 16 0v26zM76-8v-26q8-14 16 0v26zM-92 76V44q8-14 16 0v32zM76 76V44q8-14 16 0v32z`, glow)
    canvas.circle(0, 24, 25, glow)
    canvas.line('M0-1V49M-25 24H25M-17 7L17 41M17 7L-17 41', seen('#f6ead4'), 3)
  }
  else {
    const onion = style === 'onion'
    const wall = canvas.across(seen(onion ? '#d9785a' : '#fbf7ec'), seen(onion ? '#a94f42' : '#d5dcdc'))
    const cap = canvas.across(seen(onion ? '#5fb59a' : '#4fb3a5'), seen(onion ? '#2c7568' : '#256f78'))
    canvas.path(`${box(-150, 60, 300, 120)}${box(-62, 0, 124, 180)}`, wall)
    canvas.path(onion
      ? `M-66 2Q-90-60-34-92Q-10-110 0-146Q10-110 34-92Q90-60 66 2z`
      : `M-66 2Q-78-72 0-104Q78-72 66 2z`, cap)
    // The onion style gets broad side towers, 52 wide and centred on 116, the mosque slim ones, 26
    // wide at 186 and starting 80 higher. Both pairs end on 180.
    for (const x of onion ? [-116, 116] : [-186, 186]) {
      canvas.path(onion ? box(x - 26, 0, 52, 180) : box(x - 13, -80, 26, 260), wall)
      canvas.path(onion ? `M${x - 30} 2L${x}-76L${x + 30} 2z` : `M${x - 17}-78Q${x - 18}-104 ${x}-118Q${x + 18}-104 ${x + 17}-78z`, cap)
    }
    // The string starts with three finials. For the onion style the replace cuts away all from
    // M-186 on and leaves the middle one, while for the mosque '$&' puts the matched text back.
    canvas.line(`M0-${onion ? 146 : 104}v-22M-186-118v-12M186-118v-12`.replace(/M-186.*/, onion ? '' : '$&'), seen('#f0c454'), 4)
    canvas.path(`M-26 180v-62a26 30 0 0 1 52 0v62zM-128 180v-42a14 18 0 0 1 28 0v42zM100 180v-42a14 18 0 0 1 28 0v42zM-84 180v-42a14 18 0 0 1 28 0v42zM56 180v-42a14 18 0 0 1 28 0v42z${dot(0, 44, 15)}`, glow)
    canvas.line('M-150 64H150M-62 4H62', seen('#ffffff'), 5, 0.8)
  }
  canvas.band(178, canvas.bottom, canvas.down(seen('#f2e6d2'), seen('#cbb6a4')))
  const side = random.pick([-1, 1])
  drawTree(art, side * 222, 250, 190)
  drawTree(art, -side * 246, 222, 110)
}
