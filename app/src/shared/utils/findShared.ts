/**
 * How many differences are looked for: of texts with more only the first part is compared, and the rest
 * counts as different.
 */
const mostDifferences = 1500

/**
 * The places of the words or lines that stand in both lists, in the same order, each with its place among the others.
 * Of all ways through both it follows those with the fewest differences (Myers, 1986): long texts that are mostly alike
 * take no time.
 */
export function findShared(own: readonly string[], others: readonly string[]): ReadonlyMap<number, number> {
  const all = own.length + others.length
  const limit = Math.min(all, mostDifferences)
  /** How far into `own` each way has come, by its lead over `others`; before each further difference a copy. */
  const reached = new Int32Array(2 * limit + 3)
  const copies: Int32Array[] = []
  let best = { place: 0, lead: 0, differences: 0, done: -1 }
  for (let differences = 0; differences <= limit && best.done < all; differences++) {
    const before = reached.slice(limit - differences, limit + 3 + differences)
    copies.push(before)
    for (let lead = -differences; lead <= differences; lead += 2) {
      let { place } = stepTo(lead, before, differences)
      while (place < own.length && own[place] === others[place - lead]) place++
      reached[limit + 1 + lead] = place
      const done = 2 * place - lead
      if (done > best.done && place <= own.length && place - lead <= others.length)
        best = { place, lead, differences, done }
    }
  }

  const shared = new Map<number, number>()
  let { place, lead } = best
  for (let { differences } = best; differences >= 0; differences--) {
    const step = stepTo(lead, copies[differences], differences)
    while (place > step.place) {
      place--
      shared.set(place, place - lead)
    }
    place = step.from
    lead = step.lead
  }
  return shared
}

/** The way that reaches a lead with one more difference: a word that only the others have, or one that only `own` has. */
function stepTo(lead: number, reached: Int32Array | undefined, differences: number) {
  const at = (other: number) => reached?.[other + differences + 1] ?? 0
  const skipsOther = lead === -differences || (lead !== differences && at(lead - 1) < at(lead + 1))
  const [from, previous] = skipsOther ? [at(lead + 1), lead + 1] : [at(lead - 1), lead - 1]
  return { place: skipsOther ? from : from + 1, from, lead: previous }
}
