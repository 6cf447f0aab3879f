/** The picture of a pin that bears a number. */
export function numberedPin(number: number): string {
  const pin = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 28 34">
<path d="M14 1a12 12 0 0 1 12 12c0 8-8 13-12 20C10 26 2 21 2 13A12 12 0 0 1 14 1z" fill="#246afd" stroke="#fff" stroke-width="1.6"/>
<text x="14" y="17.5" font-family="sans-serif" font-size="${number > 99 ? 9 : 12}" font-weight="700" fill="#fff" text-anchor="middle">${number}</text></svg>`
  return `data:image/svg+xml,${encodeURIComponent(pin)}`
}
