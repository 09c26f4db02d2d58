import type { AsianFamily } from '../pdfText'

const isFont = (bytes: Uint8Array) => bytes[0] === 0 && bytes[1] === 1

/** Several megabytes from our own server, kept on the device from then on. Nothing without a network. */
export async function fetchAsianFont(family: AsianFamily): Promise<Uint8Array<ArrayBuffer> | null> {
  try {
    const response = await fetch(`/tools/fonts/${family}.ttf`)
    const bytes = new Uint8Array(await response.arrayBuffer())
    return response.ok && isFont(bytes) ? bytes : null
  } catch {
    return null
  }
}
