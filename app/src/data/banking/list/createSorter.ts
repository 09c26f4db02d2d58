/**
 * Sorts a long list of records again and again: whoever edits one of 50,000 keeps the order of all others. Records that
 * stay the same objects are known from the last time.
 */
export function createSorter<Row extends object>(compare: (one: Row, other: Row) => number) {
  let before: readonly Row[] = []
  return (rows: readonly Row[]): Row[] => {
    const fresh = new Set(rows)
    const kept = before.filter((row) => fresh.delete(row))
    const sorted: Row[] = []
    const added = [...fresh].sort(compare)
    let next = 0
    for (const row of kept) {
      for (let one = added[next]; one && compare(one, row) < 0; one = added[next]) {
        sorted.push(one)
        next += 1
      }
      sorted.push(row)
    }
    for (const row of added.slice(next)) sorted.push(row)
    before = sorted
    return sorted
  }
}
