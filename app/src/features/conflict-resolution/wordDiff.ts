export interface Piece {
  text: string
  /** Only this side has it. */
  isOwn: boolean
}

/** Of texts with more differences only the first part is compared: the rest counts as different. */
const mostDifferences = 1500

/** Blanks, a word, or the signs behind it: "cables" and "cables." are one word. */
const pieceOfText = /\s+|[.,;:!?]+(?=\s|$)|\S+?(?=[.,;:!?]*(?:\s|$))/g

/** The words of one text, and which of them the other lacks. */
export function wordDiff(text: string, other: string): Piece[] {
  const wordsOf = (value: string): string[] => value.match(pieceOfText) ?? []
  const own = wordsOf(text)
  const shared = findShared(own, wordsOf(other))
  const pieces: Piece[] = []
  for (const [index, word] of own.entries()) {
    const isOwn = !shared.has(index)
    const last = pieces.at(-1)
    if (last?.isOwn === isOwn) last.text += word
    else pieces.push({ text: word, isOwn })
  }
  return pieces
}

/**
 * The places of the words that stand in both lists, in the same order. Of all ways through both it follows those with
 * the fewest differences (Myers, 1986): long texts that are mostly alike take no time.
 */
function findShared(own: readonly string[], others: readonly string[]): ReadonlySet<number> {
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

  const shared = new Set<number>()
  let { place, lead } = best
  for (let { differences } = best; differences >= 0; differences--) {
    const step = stepTo(lead, copies[differences], differences)
    while (place > step.place) shared.add(--place)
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
