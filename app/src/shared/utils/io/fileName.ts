// biome-ignore lint/suspicious/noControlCharactersInRegex: these are what a file name may not hold
const forbidden = /[\\/:*?"<>|\u0000-\u001f\u007f]+/g
const reserved = /^(con|prn|aux|nul|com\d|lpt\d)(?=\.|$)/i

/** A name that every file system takes: no separators, control characters or leading dots. */
export function toSafeFileName(text: string, fallback = 'file'): string {
  const name = text
    .replace(/^[./\\\s]+/, '')
    .replace(forbidden, '_')
    .replace(/\s+/g, ' ')
    .replace(/^[.\s]+/, '')
    .replace(reserved, '_$1')
  return shorten(name).replace(/[.\s]+$/, '') || fallback
}

/** "Signature_Prime_47", as older papers are named. */
export const underscored = (text = ''): string => text.trim().replace(/\s+/g, '_')

/** The longest name in characters; file systems count 255 bytes. */
export const longestFileName = 120

/** The extension has to survive the cut. */
function shorten(name: string): string {
  const limit = longestFileName
  const letters = [...name] // whole characters, never half an emoji
  if (letters.length <= limit) return name
  const extension = /\.[a-z0-9]{1,8}$/i.exec(name)?.[0] ?? ''
  return (
    letters
      .slice(0, limit - extension.length)
      .join('')
      .trimEnd() + extension
  )
}
