/** Some links carry their term encoded once more than others; a term that only looks so stays as it is. */
export function termOf(value: unknown): string {
  const text = String(value ?? '')
  try {
    return decodeURIComponent(text)
  }
  catch {
    return text
  }
}
