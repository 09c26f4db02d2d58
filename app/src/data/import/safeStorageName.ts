const germanLetters: Record<string, string> = {
  ä: 'ae',
  ö: 'oe',
  ü: 'ue',
  Ä: 'Ae',
  Ö: 'Oe',
  Ü: 'Ue',
  ß: 'ss',
}

/** A file name for storage paths and bucket keys; never empty, never a way out of its folder. */
export function toSafeStorageName(name: unknown): string {
  if (typeof name !== 'string' || !name) return 'file'
  const extension = /(?<=.)\.[A-Za-z0-9]{1,16}$/s.exec(name)?.[0] ?? ''
  const stem = name
    .slice(0, name.length - extension.length)
    .normalize('NFC')
    .replace(/[äöüÄÖÜß]/g, (letter) => germanLetters[letter] ?? letter)
    .normalize('NFD')
    .replace(/[\u0300-\u036f]/g, '')
    .replace(/[^A-Za-z0-9._-]/g, '_')
    .replace(/_+/g, '_')
    .replace(/^[_-]+|[_-]+$/g, '')
    .slice(0, 80)
  return (/^\.*$/.test(stem) ? 'file' : stem) + extension
}

const toExtension = (text: string) =>
  text
    .toLowerCase()
    .replace(/[^a-z0-9]/g, '')
    .slice(0, 16)

/** The extension of a file name, in lower case; the fallback where it has none. */
export function safeStorageExtension(name: unknown, fallback = 'bin'): string {
  const file = typeof name === 'string' ? (name.split(/[/\\]/).pop() ?? '') : ''
  const dot = file.lastIndexOf('.')
  return (dot > 0 && toExtension(file.slice(dot + 1))) || toExtension(fallback) || 'bin'
}
