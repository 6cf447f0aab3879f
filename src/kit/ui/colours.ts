/** What the colour sheet offers. */
export const colours = [
  ['#ffffff', '白色'],
  ['#000000', '黑色'],
  ['#ff0000', '红色'],
  ['#00ff00', '绿色'],
  ['#0000ff', '蓝色'],
  ['#ffff00', '黄色'],
  ['#00ffff', '青色'],
  ['#ff00ff', '品红'],
  ['#808080', '灰色'],
  ['#c0c0c0', '银色'],
  ['#ff8000', '橙色'],
  ['#008000', '深绿色'],
  ['#000080', '深蓝色'],
  ['#800000', '深红色'],
  ['#808000', '橄榄色'],
  ['#800080', '紫色'],
  ['#008080', '墨绿色'],
  ['#ffcc00', '金菊色'],
  ['#ff99cc', '粉红色'],
  ['#ccffcc', '薄荷绿'],
] as const

/** '#ff8000' → 'rgba(255,128,0,1)' */
export function rgba(hex: string) {
  // '#ff8000' is cut into ff, 80 and 00, which give 255, 128 and 0. Only the form with six digits
  // works: '#f80' would leave nothing for blue and give NaN.
  const [red, green, blue] = [1, 3, 5].map(at => Number.parseInt(hex.slice(at, at + 2), 16))
  return `rgba(${red},${green},${blue},1)`
}
