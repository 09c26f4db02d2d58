/** Old books name their code page, and newer ones write UTF-8. */
export function decodeText(bytes: Uint8Array, label?: string): string {
  const start = new TextDecoder('latin1').decode(bytes.subarray(0, 1024))
  const marked = { '\xff\xfe': 'utf-16le', '\xfe\xff': 'utf-16be' }[start.slice(0, 2)]
  const declared = label ?? /(?:encoding|charset)\s*=\s*["']?([\w-]+)/i.exec(start)?.[1]
  if (marked) return new TextDecoder(marked).decode(bytes)
  try {
    return new TextDecoder('utf-8', { fatal: true }).decode(bytes)
  } catch {
    try {
      return new TextDecoder(declared && !/^utf-?8$/i.test(declared) ? declared : 'windows-1252').decode(
        bytes,
      )
    } catch {
      return new TextDecoder('windows-1252').decode(bytes) // Names that nobody knows.
    }
  }
}
