let lastWritten = ''

/** Where the browser has no clipboard for pages (no https), its old copy command still works. */
function copyBySelection(text: string): boolean {
  const field = document.createElement('textarea')
  field.value = text
  field.style.cssText = 'position:fixed;opacity:0'
  // An open dialog lets nothing outside of it be selected.
  const parent = [...document.querySelectorAll('dialog[open]')].at(-1) ?? document.body
  parent.append(field)
  field.select()
  const copied = document.execCommand('copy')
  field.remove()
  return copied
}

/** False when the browser refused. */
async function write(text: string): Promise<boolean> {
  try {
    await navigator.clipboard.writeText(text)
  }
  catch {
    if (!copyBySelection(text))
      return false
  }
  lastWritten = text
  return true
}

/** The browser may ask the user first; without leave it is the text that the app itself wrote last. */
async function read(): Promise<string> {
  try {
    return await navigator.clipboard.readText()
  }
  catch {
    return lastWritten
  }
}

export const clipboard = { write, read }
