import { saveFile } from './saveFile'

/** What browsers show by themselves; everything else is handed over. */
const shown = /^(application\/pdf|image\/|text\/plain)/

/** Browsers take a text that doesn't say how it is written for one of an older age. */
async function withCharset(file: Blob): Promise<Blob> {
  if (!file.type.startsWith('text/plain') || file.type.includes('charset')) return file
  const bytes = await file.arrayBuffer()
  let charset = 'utf-8'
  try {
    new TextDecoder(charset, { fatal: true }).decode(bytes)
  } catch {
    charset = 'windows-1252' // as older programs save it
  }
  return new Blob([bytes], { type: `text/plain;charset=${charset}` })
}

/** Shows a file in a window of its own. Its type has to be a known one: as a web page it would run as this application. */
export async function openFile(file: Blob, name: string): Promise<void> {
  const address = shown.test(file.type) ? URL.createObjectURL(await withCharset(file)) : null
  // A blocked window still leaves the file.
  if (!address || !window.open(address, '_blank')) await saveFile(file, name)
  if (address) setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
