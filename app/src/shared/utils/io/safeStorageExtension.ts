const plain = (text: string) =>
  text
    .toLowerCase()
    .replace(/[^a-z0-9]/g, '')
    .slice(0, 16)

/** The extension of a file name, fit for the place where it is stored; the fallback where it has none. */
export function safeStorageExtension(name: unknown, fallback = 'bin'): string {
  const file = typeof name === 'string' ? (name.split(/[/\\]/).pop() ?? '') : ''
  const dot = file.lastIndexOf('.')
  return (dot > 0 && plain(file.slice(dot + 1))) || plain(fallback) || 'bin'
}
