/** More new ones than these are sorted anew with all others. */
const mostNew = 1000

/**
 * Sorts a long list of records again and again: whoever edits one of 50,000 keeps the order of all others. Records that
 * stay the same objects are known from the last time.
 */
export function createSorter<Row extends object>(compare: (one: Row, other: Row) => number) {
  let before: readonly Row[] = []
  return (rows: readonly Row[]): Row[] => {
    const fresh = new Set(rows)
    const kept = before.filter((row) => fresh.delete(row))
    if (fresh.size > mostNew) {
      const sorted = rows.toSorted(compare)
      before = sorted
      return sorted
    }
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
