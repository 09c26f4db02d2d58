interface ChangedRows<Row> {
  gone: Row[]
  added: Row[]
}

/**
 * What one state of a long list has that another hasn't; an edited row counts in both. Undefined where much differs.
 * Sums and orders of 50,000 rows follow from these.
 */
export function changedRows<Row extends { id: string }>(
  before: readonly Row[],
  after: readonly Row[],
): ChangedRows<Row> | undefined {
  const changed: ChangedRows<Row> = { gone: [], added: [] }
  // With more changes than these it is quicker to begin anew.
  const most = after.length / 2
  let old = 0
  let now = 0
  let looked = 0
  while (old < before.length || now < after.length) {
    const gone = before[old]
    const added = after[now]
    if (gone === added) {
      old += 1
      now += 1
      continue
    }
    // Rows come and go many at a time: how far ahead do both lists go on with the same one?
    let step = 0
    while (
      before[old + step]?.id !== added?.id &&
      after[now + step]?.id !== gone?.id &&
      before[old + step]?.id !== after[now + step]?.id
    ) {
      step += 1
      looked += 1
      if (looked > most) return undefined
    }
    const isOnlyAdded = step > 0 && after[now + step]?.id === gone?.id
    const isOnlyGone = !isOnlyAdded && step > 0 && before[old + step]?.id === added?.id
    const count = step || 1
    if (!isOnlyAdded) {
      for (const row of before.slice(old, old + count)) changed.gone.push(row)
      old += count
    }
    if (!isOnlyGone) {
      for (const row of after.slice(now, now + count)) changed.added.push(row)
      now += count
    }
    if (changed.gone.length + changed.added.length > most) return undefined
  }
  return changed
}
