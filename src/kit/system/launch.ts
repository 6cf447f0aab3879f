interface LaunchOptions {
  path: string
  query: Record<string, string>
  /** Where the app was opened from; 0 when nobody said. */
  scene: number
}

export function readLaunch(address: string): LaunchOptions {
  const { pathname, searchParams } = new URL(address)
  return {
    path: pathname,
    query: Object.fromEntries(searchParams),
    scene: Number(searchParams.get('scene')) || 0,
  }
}

/** How this visit began; later pages don't change it. */
export const launchOptions = readLaunch(location.href)
