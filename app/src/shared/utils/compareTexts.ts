/** The order of texts by their characters: for days, ids and whatever has to stand alike on every device. */
export function compareTexts(a: string, b: string): number {
  if (a === b) return 0
  return a < b ? -1 : 1
}
