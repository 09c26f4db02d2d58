import { findShared } from '@/shared/utils/findShared'

/** What one side has made of a text: what stands for each of its old lines, and what follows it. */
interface Version {
  /** Null where the line was removed. */
  lines: (string | null)[]
  /** New lines behind each old one; the first entry are those at the top. */
  added: string[][]
}

/** A text with markup has a `div` for each line, and nothing between them. */
const linesOf = (text: string): string[] => text.replaceAll('</div><div>', '</div>\n<div>').split('\n')
const textOf = (lines: readonly string[]): string =>
  lines.join('\n').replaceAll('</div>\n<div>', '</div><div>')

/** What a line says, whatever is highlighted in it. */
const wordsOf = (line: string | null | undefined) =>
  line?.startsWith('<div>') ? line.replace(/<[^>]*>/g, '') : line

function compare(old: readonly string[], text: string): Version {
  const now = linesOf(text)
  const shared = findShared(old, now)
  const version: Version = { lines: old.map(() => null), added: [[], ...old.map(() => [])] }
  let next = 0
  let first = 0
  const closeGap = (end: number, place: number) => {
    const fresh = now.slice(next, place)
    // What stands in place of old lines is another wording of them; what is left over is new.
    for (let index = first; index < end && fresh.length; index++) version.lines[index] = fresh.shift() ?? null
    version.added[end]?.push(...fresh)
  }
  for (const [index, line] of old.entries()) {
    const place = shared.get(index)
    if (place === undefined) continue
    closeGap(index, place)
    version.lines[index] = line
    first = index + 1
    next = place + 1
  }
  closeGap(old.length, now.length)
  return version
}

/** Whether the others have all of these lines, in the same order. */
const areWithin = (lines: readonly string[], others: readonly string[]) =>
  findShared(lines, others).size === lines.length

/**
 * Two versions of a longer text, line by line. Where both have written the same line both stay, theirs above the other,
 * and `onClash` hears of it.
 */
export function mergeLines(was: string, mine: string, theirs: string, onClash?: () => void): string {
  const old = linesOf(was)
  const own = compare(old, mine)
  const other = compare(old, theirs)
  const lineOf = (index: number): (string | null | undefined)[] => {
    const line = own.lines[index]
    const there = other.lines[index]
    if (line === there || there === old[index]) return [line]
    if (line === old[index]) return [there]
    const words = wordsOf(old[index])
    if (wordsOf(there) === words || wordsOf(line) === wordsOf(there)) return [line]
    if (wordsOf(line) === words) return [there]
    onClash?.()
    // An edited line survives its removal.
    if (!line?.trim()) return [there]
    if (!there?.trim()) return [line]
    return [there, line]
  }
  const addedAt = (index: number): string[] => {
    const added = own.added[index] ?? []
    const there = other.added[index] ?? []
    if (areWithin(there, added)) return added
    if (areWithin(added, there)) return there
    // Both may have begun with the same lines. An empty one stays above what it sets off.
    const isOwn = (place: number) => added[place] !== there[place]
    const first = added.findIndex(
      (line, place) => isOwn(place) || (!wordsOf(line)?.trim() && isOwn(place + 1)),
    )
    return [...there, ...added.slice(first)]
  }
  const lines = [...addedAt(0), ...old.flatMap((_, index) => [...lineOf(index), ...addedAt(index + 1)])]
  return textOf(lines.filter((line) => typeof line === 'string'))
}

/** The lines that stand in both texts: what both began with, where nobody knows that any more. */
export function sharedLines(one: string, other: string): string {
  const lines = linesOf(one)
  const shared = [...findShared(lines, linesOf(other)).keys()].toSorted((first, second) => first - second)
  return textOf(shared.flatMap((place) => lines[place] ?? []))
}
