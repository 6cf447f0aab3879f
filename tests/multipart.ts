import { Buffer } from 'node:buffer'

const boundary = 'end-of-part'

/** A form as a browser sends it. */
export async function multipart(form: FormData) {
  const parts: Uint8Array[] = []
  const write = (text: string) => parts.push(Buffer.from(text))
  for (const [name, value] of form) {
    write(`--${boundary}\r\ncontent-disposition: form-data; name="${name}"`)
    write(typeof value === 'string' ? `\r\n\r\n${value}` : `; filename="${value.name}"\r\n\r\n`)
    if (typeof value !== 'string')
      parts.push(new Uint8Array(await value.arrayBuffer()))
    write('\r\n')
  }
  write(`--${boundary}--\r\n`)
  return { payload: Buffer.concat(parts), type: `multipart/form-data; boundary=${boundary}` }
}
