/** Scrolls a row sideways until one of its children stands in the middle. */
export function showChild(row: HTMLElement | null, index: number, behavior: ScrollBehavior = 'smooth') {
  const child = row?.children[index]
  if (row && child instanceof HTMLElement)
    row.scrollTo({ left: child.offsetLeft - (row.clientWidth - child.offsetWidth) / 2, behavior })
}
