/** Turns "13 13 15" into "#0d0d0f"; colours in hash or rgb notation stay as they are, other texts give null. */
export function colorToHex(color: string | null | undefined): string | null {
  const text = color?.trim()
  if (!text) return null
  if (text.startsWith('#') || text.startsWith('rgb')) return text
  const channels = text.split(/[\s,]+/).map((part) => Number.parseInt(part, 10))
  if (channels.length !== 3 || !channels.every((channel) => channel >= 0 && channel <= 255)) return null
  return `#${channels.map((channel) => channel.toString(16).padStart(2, '0')).join('')}`
}
