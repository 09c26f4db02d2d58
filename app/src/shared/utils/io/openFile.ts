import { saveFile } from './saveFile'

/** What browsers show by themselves; everything else is handed over. */
const shown = /^(application\/pdf|image\/|text\/plain)/

/** Shows a file in a window of its own. Its type has to be a known one: as a web page it would run as this application. */
export async function openFile(file: Blob, name: string): Promise<void> {
  const address = shown.test(file.type) ? URL.createObjectURL(file) : null
  // A blocked window still leaves the file.
  if (!address || !window.open(address, '_blank')) await saveFile(file, name)
  if (address) setTimeout(() => URL.revokeObjectURL(address), 60_000)
}
