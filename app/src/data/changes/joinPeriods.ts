import { dayNumber, toDay } from '@common/wallTime'
import { isRecord } from '@/shared/utils/plain'
import type { RecordKind } from '../recordKind'
import type { Collision } from './merge'

type Span = [first: number, last: number]

/** The days of a list of periods; null for anything else. One that somebody has just begun has no day yet. */
function spansOf(value: unknown = []): Span[] | null {
  if (!Array.isArray(value) || !value.every(isRecord)) return null
  return value
    .map(({ start, end }): Span => [dayNumber(start || end), dayNumber(end || start)])
    .filter(([first, last]) => first <= last)
}

const covers = (spans: readonly Span[], day: number) =>
  spans.some(([first, last]) => first <= day && day <= last)

/** Joins periods such as somebody's days away: of each day the side counts that has changed it. */
export function joinPeriods(
  kind: RecordKind | undefined,
  { path, was, wanted, current }: Collision,
): { start: string; end: string }[] | null {
  if (!kind?.byDay?.includes(path.at(-1) ?? '')) return null
  const [old, mine, theirs] = [was, wanted, current].map(spansOf)
  if (!old || !mine || !theirs) return null
  const cuts = new Set([...old, ...mine, ...theirs].flatMap(([first, last]) => [first, last + 1]))
  const joined: Span[] = []
  const inOrder = [...cuts].sort((one, other) => one - other)
  for (const [index, first] of inOrder.entries()) {
    const next = inOrder[index + 1]
    const isMine = covers(mine, first)
    const isThere = isMine === covers(theirs, first) ? isMine : !covers(old, first)
    if (!isThere || next === undefined) continue
    const before = joined.at(-1)
    if (before && before[1] === first - 1) before[1] = next - 1
    else joined.push([first, next - 1])
  }
  return joined.map(([first, last]) => ({ start: toDay(first), end: toDay(last) }))
}
