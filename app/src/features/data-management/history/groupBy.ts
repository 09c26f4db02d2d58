/** `Map.groupBy`, which older browsers lack. */
export function groupBy<T>(entries: readonly T[], keyOf: (entry: T) => string): Map<string, T[]> {
  const groups = new Map<string, T[]>()
  for (const entry of entries) {
    const key = keyOf(entry)
    const group = groups.get(key)
    // The array in the map is extended in place, so entries keep their order within a group.
    if (group) group.push(entry)
    else groups.set(key, [entry])
  }
  return groups
}
