type Ids = readonly string[]

/** How long the longest common subsequence of `a` and each beginning of `b` is. */
function lengthsOf(a: Ids, b: Ids): number[] {
  let row = new Array<number>(b.length + 1).fill(0)
  for (const entry of a) {
    const next = [0]
    for (const [index, other] of b.entries())
      next.push(entry === other ? (row[index] ?? 0) + 1 : Math.max(row[index + 1] ?? 0, next[index] ?? 0))
    row = next
  }
  return row
}

/** A longest common subsequence of two lists, found in linear space. */
export function hirschbergLcs(a: Ids, b: Ids): string[] {
  if (!a.length || !b.length) return []
  if (a.length === 1) return b.includes(a[0] as string) ? [...a] : []
  if (b.length === 1) return a.includes(b[0] as string) ? [...b] : []
  const half = Math.floor(a.length / 2)
  const forward = lengthsOf(a.slice(0, half), b)
  const backward = lengthsOf(a.slice(half).reverse(), [...b].reverse())
  const sums = forward.map((length, split) => length + (backward[b.length - split] ?? 0))
  const split = sums.indexOf(Math.max(...sums))
  return [
    ...hirschbergLcs(a.slice(0, half), b.slice(0, split)),
    ...hirschbergLcs(a.slice(half), b.slice(split)),
  ]
}

function countOf(ids: Ids): Map<string, number> {
  const counts = new Map<string, number>()
  for (const id of ids) counts.set(id, (counts.get(id) ?? 0) + 1)
  return counts
}

/** The list without what the other side dropped from the common one. */
function withoutDropped(list: Ids, base: Ids, other: Ids): string[] {
  const kept = countOf(other)
  const dropped = new Map([...countOf(base)].map(([id, count]) => [id, count - (kept.get(id) ?? 0)]))
  return list.filter((id) => {
    const left = dropped.get(id) ?? 0
    if (left > 0) dropped.set(id, left - 1)
    return left <= 0
  })
}

/** Brings two orders of a list together: what either side removed goes, what it added comes. */
export function mergeIdLists(base: unknown, local: unknown, remote: unknown): string[] {
  const [common, mine, theirs] = [base, local, remote].map((list) => (Array.isArray(list) ? list : [])) as [
    string[],
    string[],
    string[],
  ]
  const left = withoutDropped(mine, common, theirs)
  const right = withoutDropped(theirs, common, mine)
  if (left.length === right.length && left.every((id, index) => id === right[index])) return left

  const combined: string[] = []
  let atLeft = 0
  let atRight = 0
  for (const anchor of hirschbergLcs(left, right)) {
    const nextLeft = left.indexOf(anchor, atLeft)
    const nextRight = right.indexOf(anchor, atRight)
    combined.push(...left.slice(atLeft, nextLeft), ...right.slice(atRight, nextRight), anchor)
    atLeft = nextLeft + 1
    atRight = nextRight + 1
  }
  combined.push(...left.slice(atLeft), ...right.slice(atRight))

  const ofLeft = countOf(left)
  const ofRight = countOf(right)
  const taken = new Map<string, number>()
  return combined.filter((id) => {
    const count = taken.get(id) ?? 0
    taken.set(id, count + 1)
    return count < Math.max(ofLeft.get(id) ?? 0, ofRight.get(id) ?? 0)
  })
}
