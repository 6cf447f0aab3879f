/** For `ilike`: texts that hold this one, with its own % and _ taken as they are. */
export function containing(text: string): string {
  return `%${text.trim().replace(/[\\%_]/g, '\\$&')}%`
}

/** The same for each of several words. */
export function containingEach(search: string): string[] {
  return search.trim().split(/\s+/).filter(Boolean).map(containing)
}
