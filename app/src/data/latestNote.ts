interface Note {
  /** ISO 8601 */
  at: string
}

/** Of what two devices have noted, the later one as a whole: an address belongs to the file that was sent with it. */
export function latestNote<T extends Note>(
  merged: T | null | undefined,
  sides: readonly (T | null | undefined)[],
): T | null | undefined {
  if (!merged) return merged
  const notes = sides.filter((note) => note !== null && note !== undefined)
  return notes.toSorted((one, other) => (one.at < other.at ? -1 : 1)).at(-1) ?? merged
}
