import { type CalendarEntry, type GearEntry, type OwnEntry, startTimeOf } from '@/data/calendar'

/** An event with a time on one day: its minutes there, and its share of the width. */
export interface HourBlock {
  entry: OwnEntry | GearEntry
  from: number
  to: number
  column: number
  columns: number
}

/** The shortest block in minutes: shorter ones would hide their own name. */
const shortest = 30

export const hasTime = (entry: CalendarEntry): entry is (OwnEntry | GearEntry) & { startTime: number } =>
  startTimeOf(entry) !== undefined

/** The timed events of a day; those at the same time stand side by side. */
export function layoutHours(entries: readonly CalendarEntry[], day: number): HourBlock[] {
  const blocks = entries
    .filter(hasTime)
    .filter(({ first, last }) => first <= day && last >= day)
    .map((entry) => {
      const from = entry.first === day ? entry.startTime : 0
      const to = entry.last === day ? (entry.endTime ?? from + 60) : 1440
      return { entry, from: Math.min(from, 1440 - shortest), to: Math.max(to, from + shortest) }
    })
    .sort((a, b) => a.from - b.from || b.to - a.to)
  const found: HourBlock[] = []
  let group: HourBlock[] = []
  let groupEnd = 0
  for (const block of blocks) {
    if (block.from >= groupEnd) group = []
    const taken = new Set(group.filter(({ to }) => to > block.from).map(({ column }) => column))
    let column = 0
    while (taken.has(column)) column++
    group.push({ ...block, column, columns: 0 })
    found.push(group.at(-1) as HourBlock)
    groupEnd = group.length === 1 ? block.to : Math.max(groupEnd, block.to)
    const columns = Math.max(...group.map((other) => other.column)) + 1
    for (const other of group) other.columns = columns
  }
  return found
}
