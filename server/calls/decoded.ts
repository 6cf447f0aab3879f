/** Some pages encode a text once more than the request does; one that can't be decoded stays as it is. */
export function decoded(text: string): string {
  try {
    return decodeURIComponent(text)
  }
  catch {
    return text
  }
}
