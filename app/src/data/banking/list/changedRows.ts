interface ChangedRows<Row> {
  gone: Row[]
  added: Row[]
}

/**
 * What one state of a long list has that another hasn't; an edited row counts in both. Undefined where much differs.
 * Sums and orders of 50,000 rows follow from these.
 */
export function changedRows<Row extends object>(
  before: readonly Row[],
  after: readonly Row[],
): ChangedRows<Row> | undefined {
  const changed: ChangedRows<Row> = { gone: [], added: [] }
  // With more than these it is quicker to begin anew.
  const most = after.length / 2
  let old = 0
  let now = 0
  while (old < before.length || now < after.length) {
    const gone = before[old]
    const added = after[now]
    if (gone !== added) {
      if (changed.gone.length + changed.added.length > most) return undefined
      const isOnlyGone = before[old + 1] === added
      const isOnlyAdded = !isOnlyGone && after[now + 1] === gone
      if (gone && !isOnlyAdded) changed.gone.push(gone)
      if (added && !isOnlyGone) changed.added.push(added)
      if (isOnlyGone) now -= 1
      if (isOnlyAdded) old -= 1
    }
    old += 1
    now += 1
  }
  return changed
}
