const byType: Record<string, string> = {
  'image/jpeg': 'jpg',
  'image/svg+xml': 'svg',
  'video/quicktime': 'mov',
  'audio/mpeg': 'mp3',
  'audio/mp4': 'm4a',
  'text/plain': 'txt',
}

/** From the file's name when it has one, else from its type. */
export function extensionOf(type: string, name = ''): string {
  const named = /\.([a-z0-9]{1,5})$/i.exec(name)?.[1]
  const [kind = ''] = type.toLowerCase().split(';')
  return named?.toLowerCase() ?? byType[kind] ?? /^\w+\/([a-z0-9]{1,5})$/.exec(kind)?.[1] ?? 'bin'
}
