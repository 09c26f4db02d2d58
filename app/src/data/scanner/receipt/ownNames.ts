const squeeze = (text: string) => text.toLowerCase().replace(/[^a-z0-9]/g, '')
const wordsOf = (text: string) =>
  text
    .toLowerCase()
    .split(/[^\p{L}\p{N}]+/u)
    .filter((word) => word.length >= 3)

/** Whether a name is how the user signs: on an invoice both sides have one. */
export function matchesOwnName(candidate: string, ownNames: readonly string[]): boolean {
  const name = squeeze(candidate)
  if (!name) return false
  const words = new Set(wordsOf(candidate))
  return ownNames.some((ownName) => {
    const own = squeeze(ownName)
    if (own.length < 4) return false
    if (own === name) return true
    if (name.length < 6) return false
    if (own.startsWith(name) || name.startsWith(own)) return true
    const ownWords = wordsOf(ownName)
    return ownWords.length >= 2 && ownWords.every((word) => words.has(word))
  })
}

const linesOf = (address: unknown) =>
  typeof address !== 'string'
    ? []
    : address
        .split(/[\n,;]/)
        // A city or country alone is part of many shops' names.
        .filter((line) => /\d/.test(line) || wordsOf(line).length > 1)

/** The names and address lines of a profile. */
export function ownNamesFromProfile(profile: unknown): string[] {
  if (!profile || typeof profile !== 'object') return []
  const { displayName, fullName, name, companyName, address, ...rest } = profile as Record<string, unknown>
  const impressum = (typeof rest.impressum === 'object' && rest.impressum) || {}
  const legal = impressum as Record<string, unknown>
  const names = new Map<string, string>()
  for (const candidate of [
    displayName,
    fullName,
    name,
    companyName,
    legal.companyName,
    ...linesOf(address),
    ...linesOf(legal.address),
  ]) {
    const text = typeof candidate === 'string' ? candidate.trim() : ''
    if (/\p{L}{3}/u.test(text) && !names.has(text.toLowerCase())) names.set(text.toLowerCase(), text)
  }
  return [...names.values()]
}
