import { changedRows } from './changedRows'

/** More than these are put in order among each other first; fewer find their places one by one. */
const few = 200

/**
 * The rows of a long list that pass a filter, in order. After an edit only the changed rows are looked at, so both
 * functions must always say the same of a row, and `compare` must never find two rows equal.
 */
export function createListView<Row extends { id: string }>(
  filter: (rows: readonly Row[]) => Row[],
  compare: (one: Row, other: Row) => number,
) {
  let before: readonly Row[] = []
  let shown: Row[] = []
  const placeOf = (row: Row): number => {
    let first = 0
    let last = shown.length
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
    const gone = changed ? filter(changed.gone) : shown
    const added = filter(changed ? changed.added : rows)
    if (!gone.length && !added.length) return shown
    if (gone.length + added.length > few) {
      const left = new Set(gone)
      shown = [...shown.filter((row) => !left.has(row)), ...added.sort(compare)].sort(compare)
      return shown
    }
    shown = shown.slice()
    for (const row of gone) shown.splice(placeOf(row), 1)
    for (const row of added) shown.splice(placeOf(row), 0, row)
    return shown
  }
}
