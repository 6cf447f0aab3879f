/** What a page may take for a picker without an answer, after the user is back on it. */
const patience = 1000

interface Wanted {
  accept: string
  multiple?: boolean
  /** Straight to the camera, where the browser can. */
  camera?: boolean
}

/** The browser's own file dialog; an empty list when the user left it without a choice. */
export function chooseFiles({ accept, multiple = false, camera = false }: Wanted): Promise<File[]> {
  const input = document.createElement('input')
  Object.assign(input, { type: 'file', accept, multiple, hidden: true })
  if (camera)
    input.setAttribute('capture', 'environment')
  document.body.append(input)

  return new Promise<File[]>((resolve) => {
    const settle = () => resolve([...input.files ?? []])
    input.addEventListener('change', settle)
    input.addEventListener('cancel', settle)
    // Older browsers don't say that the dialog was left. Whoever touches the page again has left it.
    window.addEventListener('pointerdown', () => setTimeout(settle, patience), { capture: true, once: true })
    input.click()
  }).finally(() => input.remove())
}
