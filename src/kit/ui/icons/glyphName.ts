const style = /^vuesax-(?:linear|outline|bold|broken|twotone|bulk)-/
/** Other names that stored codes use for what is drawn here. */
const oldNames: Record<string, string> = {
  jisuanqi_o: 'calculator',
  jisuanqi: 'calculator',
  wind: 'bicycle',
  driving: 'subway',
  driver: 'train',
  buildings: 'building',
  happyemoji: 'emoji-happy',
}

/** 'vuesax-linear-car' → 'car'. Plain names pass through. */
export function glyphName(code: string) {
  const name = code.replace(style, '')
  return oldNames[name] ?? name
}
