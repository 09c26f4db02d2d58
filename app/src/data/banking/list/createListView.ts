import { changedRows } from './changedRows'

/**
 * The rows of a long list that pass a filter, in order. After an edit only the changed rows are looked at, so both
 * functions must always say the same of a row, and `compare` must never find two rows equal.
 */
export function createListView<Row extends object>(
  filter: (rows: readonly Row[]) => Row[],
  compare: (one: Row, other: Row) => number,
) {
  let before: readonly Row[] = []
  let shown: Row[] = []
  const placeOf = (row: Row): number => {
    let [first, last] = [0, shown.length]
    while (first < last) {
      const middle = (first + last) >> 1
      if (compare(shown[middle] as Row, row) < 0) first = middle + 1
      else last = middle
    }
    return first
  }
  return (rows: readonly Row[]): readonly Row[] => {
    const changed = changedRows(before, rows)
    before = rows
    if (!changed) {
      const passed = new Set(filter(rows))
      // What stood in order before is only merged with the rest.
      shown = [...shown.filter((row) => passed.delete(row)), ...passed].sort(compare)
      return shown
    }
    const [gone, added] = [filter(changed.gone), filter(changed.added)]
    if (!gone.length && !added.length) return shown
    shown = shown.slice()
    for (const row of gone) shown.splice(placeOf(row), 1)
    for (const row of added) shown.splice(placeOf(row), 0, row)
    return shown
  }
}
