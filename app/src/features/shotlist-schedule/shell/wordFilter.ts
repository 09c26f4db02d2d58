/** Finds what has all words of a search somewhere in its texts; null while nobody searches. */
export function wordFilter<Entry>(
  query: string,
  textsOf: (entry: Entry) => readonly (string | undefined)[],
): ((entry: Entry) => boolean) | null {
  const words = query.toLowerCase().split(/\s+/).filter(Boolean)
  if (!words.length) return null
  return (entry) => {
    const text = textsOf(entry).join(' ').toLowerCase()
    return words.every((word) => text.includes(word))
  }
}
