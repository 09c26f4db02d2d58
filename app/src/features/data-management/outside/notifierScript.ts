import { pickAndWrite } from '@/shared/utils/io/pickAndWrite'
import template from './notifier.py?raw'

export const scriptName = 'kelvora-notifier.py'

/** The script with the address that it reports to, and its key. */
export const writeNotifierScript = (address: string, key: string): string =>
  template
    // Settings are written as texts of Python: an address may hold anything.
    .replace('"{{address}}"', () => JSON.stringify(address))
    .replace('"{{key}}"', () => JSON.stringify(key))

/** Answers false only where nothing was saved although the person wanted it. */
export async function saveNotifierScript(text: string): Promise<boolean> {
  if (!window.showSaveFilePicker) return false
  const file = { description: 'Python script', type: 'text/x-python', extension: '.py' }
  try {
    await pickAndWrite(new Blob([text], { type: file.type }), scriptName, file)
    return true
  } catch {
    return false
  }
}
