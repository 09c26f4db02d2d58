export type ShortcutAction =
  'new-project' | 'save' | 'export-pdf' | 'find' | 'quick-search' | 'toggle-theme' | 'skip-to-main'

type KeyPress = Pick<KeyboardEvent, 'key' | 'code' | 'ctrlKey' | 'metaKey' | 'altKey' | 'shiftKey'>

const withControl: Readonly<Record<string, ShortcutAction>> = {
  s: 'save',
  p: 'export-pdf',
  e: 'export-pdf',
  f: 'find',
  k: 'quick-search',
}

/** What a chord asks for. Alt changes the letter on many keyboards, so with it the place of the key counts. */
export function readShortcut(press: KeyPress, isMac: boolean): ShortcutAction | null {
  const isControl = isMac ? press.metaKey : press.ctrlKey
  if (isControl && press.altKey && press.code === 'KeyN') return 'new-project'
  // German and French keyboards need Shift or Alt for these two.
  if (isControl && press.key === '\\') return 'toggle-theme'
  if (isControl && press.key === '/') return 'find'
  if (press.altKey && !press.ctrlKey && !press.metaKey) {
    if (press.code === 'Digit1') return 'skip-to-main'
    return press.code === 'KeyT' ? 'toggle-theme' : null
  }
  if (!isControl || press.altKey || press.shiftKey) return null
  const key = press.key.toLowerCase()
  return Object.hasOwn(withControl, key) ? (withControl[key] ?? null) : null
}

const pages: Readonly<Record<string, string>> = {
  d: '/',
  t: '/templates',
  c: '/contacts',
  s: '/settings',
  p: '/pdf-tools',
  a: '/tools/camera-simulators',
}

/** The page behind the letter that follows G. */
export const pageForLetter = (key: string): string | undefined =>
  Object.hasOwn(pages, key.toLowerCase()) ? pages[key.toLowerCase()] : undefined
