/**
 * The first `count` rows in the order of `compare`: of thousands that fit, a dozen is shown, and putting all of them
 * in order would block the page. `known` is in order already; `accepts` is asked only about rows that would get in.
 */
export function bestOf<Row>(
  known: readonly Row[],
  further: readonly Row[],
  count: number,
  compare: (a: Row, b: Row) => number,
  accepts: (row: Row) => boolean = () => true,
): readonly Row[] {
  const best = [...known]
  for (const row of further) {
    const last = best.at(-1)
    const isBehind = last !== undefined && compare(row, last) >= 0
    if ((isBehind && best.length >= count) || !accepts(row)) continue
    const place = isBehind ? -1 : best.findIndex((other) => compare(row, other) < 0)
    if (place < 0) best.push(row)
    else best.splice(place, 0, row)
    if (best.length > count) best.pop()
  }
  return best
}
