export interface ColumnNeed {
  /** The width of the longest word: in a narrower column words are cut. */
  least: number
  /** The width that the column would like: all on one line, or the width that the file gives it. */
  wish: number
}

/** The widths of a table's columns, `width` together: first every column's longest word, then by their wishes. */
export function fitColumns(needs: readonly ColumnNeed[], width: number): number[] {
  const sum = (values: readonly number[]) => values.reduce((total, value) => total + value, 0)
  const wishes = needs.map(({ least, wish }) => Math.max(least, wish, 1))
  const scale = width / sum(wishes)
  const scaled = wishes.map((wish) => wish * scale)
  const least = needs.map((need) => need.least)
  if (scale >= 1 || sum(least) >= width) {
    // All fit, or not even the words do: then those that are too wide give way together.
    if (scale >= 1) return scaled
    const excess = sum(least) / width
    return least.map((value) => value / excess)
  }
  // Columns that would cut their words keep the width of these; the others share the rest.
  const kept = new Set<number>()
  for (;;) {
    const rest = width - sum([...kept].map((index) => least[index] ?? 0))
    const open = sum(wishes.filter((_, index) => !kept.has(index)))
    const share = (index: number) => ((wishes[index] ?? 0) * rest) / open
    const tight = needs.findIndex((need, index) => !kept.has(index) && share(index) < need.least - 0.01)
    if (tight < 0) return needs.map((need, index) => (kept.has(index) ? need.least : share(index)))
    kept.add(tight)
  }
}
