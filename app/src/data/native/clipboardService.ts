import { isNativePlatform, loadPlugin } from '@/shared/services/native'

interface ClipboardPlugin {
  write: (options: { string: string }) => Promise<void>
  read: () => Promise<{ type: string; value: string }>
}

async function loadClipboard(): Promise<ClipboardPlugin> {
  const plugin = await loadPlugin<ClipboardPlugin>('Clipboard')
  if (!plugin) throw new Error('The phone shell has no clipboard plugin')
  return plugin
}

/** Rejects when the platform refuses, so that the screen can offer another way. */
export async function writeText(text: string): Promise<void> {
  if (isNativePlatform()) await (await loadClipboard()).write({ string: text })
  else await navigator.clipboard.writeText(text)
}

async function readText(): Promise<string> {
  if (!isNativePlatform()) return navigator.clipboard.readText()
  const { type, value } = await (await loadClipboard()).read()
  if (type !== 'text/plain') throw new Error(`Clipboard contains non-text content (${type})`)
  return value
}

/** Unused so far: the clipboard of the phone shell, or else of the browser. */
export const clipboardService = { writeText, readText }
