/** What is known of a page before it is drawn. */
export interface PageTrace {
  words: ReadonlySet<string>
  /** A few grey values, where words alone don't tell. */
  look: readonly number[]
}

/** Numbers from 1; null where the page is in one file only. */
export interface PagePair {
  before: number | null
  after: number | null
}

/** The cost of leaving a page alone. Two of them cost more than a page that was written anew. */
const gap = 0.55
const fewWords = 8
/** How much further away pages are looked for than the difference of the files' lengths. */
const furthest = 20

function likeness(a: PageTrace, b: PageTrace): number {
  if (a.words.size < fewWords && b.words.size < fewWords && a.look.length === b.look.length) {
    const sum = a.look.reduce((total, grey, index) => total + Math.abs(grey - (b.look[index] ?? 0)), 0)
    return Math.max(0, 1 - sum / Math.max(1, a.look.length) / 20)
  }
  let shared = 0
  for (const word of a.words) {
    if (b.words.has(word)) shared++
  }
  return (2 * shared) / Math.max(1, a.words.size + b.words.size)
}

/**
 * `pairPages`, from the first page on: as long as pages follow each other in both files, the later ones needn't be read.
 * `before` and `after` tell of a page, counted from 0, or null behind the last one.
 */
export function* pairInOrder(
  before: (index: number) => PageTrace | null,
  after: (index: number) => PageTrace | null,
): Generator<PagePair> {
  const like = (a: PageTrace | null, b: PageTrace | null) => (a && b ? likeness(a, b) : 0)
  let index = 0
  for (;;) {
    const a = before(index)
    const b = after(index)
    if (!a || !b) break
    const own = like(a, b)
    if (own < 1 && own <= Math.max(like(a, after(index + 1)), like(before(index + 1), b))) break
    index++
    yield { before: index, after: index }
  }
  const restOf = (read: (index: number) => PageTrace | null) => {
    const rest: PageTrace[] = []
    for (let trace = read(index); trace; trace = read(index + rest.length)) rest.push(trace)
    return rest
  }
  for (const pair of pairPages(restOf(before), restOf(after)))
    yield { before: pair.before && pair.before + index, after: pair.after && pair.after + index }
}

/** Pairs pages by their position, but past those that were put in or taken out: else all after them would differ. */
export function pairPages(before: readonly PageTrace[], after: readonly PageTrace[]): PagePair[] {
  const reach = Math.abs(before.length - after.length) + furthest
  const columns = after.length + 1
  const costs = new Float64Array((before.length + 1) * columns).fill(Number.POSITIVE_INFINITY)
  const steps = new Uint8Array(costs.length) // 1: both, 2: only before, 3: only after
  costs[0] = 0
  for (let i = 0; i <= before.length; i++) {
    for (let j = Math.max(0, i - reach); j <= Math.min(after.length, i + reach); j++) {
      const at = i * columns + j
      const a = before[i - 1]
      const b = after[j - 1]
      const ways = [
        a && b ? (costs[at - columns - 1] as number) + 1 - likeness(a, b) : Number.POSITIVE_INFINITY,
        a ? (costs[at - columns] as number) + gap : Number.POSITIVE_INFINITY,
        b ? (costs[at - 1] as number) + gap : Number.POSITIVE_INFINITY,
      ]
      const least = Math.min(...ways)
      if (at) {
        costs[at] = least
        steps[at] = ways.indexOf(least) + 1
      }
    }
  }
  const pairs: PagePair[] = []
  for (let i = before.length, j = after.length; i || j; ) {
    const step = steps[i * columns + j]
    pairs.push({ before: step === 3 ? null : i, after: step === 2 ? null : j })
    if (step !== 3) i--
    if (step !== 2) j--
  }
  return pairs.reverse()
}
