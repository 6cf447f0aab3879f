const style = /^vuesax-(?:linear|outline|bold|broken|twotone|bulk)-/
const oldNames: Record<string, string> = { jisuanqi_o: 'calculator', jisuanqi: 'calculator' }

/** 'vuesax-linear-car' → 'car'. Plain names pass through. */
export function glyphName(code: string) {
  return oldNames[code] ?? code.replace(style, '')
}
