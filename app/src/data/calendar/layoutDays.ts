import { type CalendarEntry, compareEntries } from './entries'

/** An unbroken run of an entry's days within a row of days. */
export interface Bar {
  entry: CalendarEntry
  /** Places in the row, from 0; both are included. */
  from: number
  to: number
  lane: number
  /** Whether the entry goes on before or after this bar. */
  isContinued: boolean
  continues: boolean
}

export interface DayRow {
  bars: Bar[]
  lanes: number
  /** How many bars found no lane, for each day. */
  hidden: number[]
}

/** Sub-rentals have dozens of items: shown one by one they come last, so that they push no shoot out of sight. */
const isRentalItem = (entry: CalendarEntry) => 'gearId' in entry

/** Puts the entries of some days, one below the other, into as few lanes as they need. */
export function layoutDays(
  entries: readonly CalendarEntry[],
  start: number,
  length = 7,
  maxLanes = Number.POSITIVE_INFINITY,
): DayRow {
  const end = start + length - 1
  const shown = entries
    .filter(({ first, last }) => first <= end && last >= start)
    .toSorted((a, b) => Number(isRentalItem(a)) - Number(isRentalItem(b)) || compareEntries(a, b))
  const taken: boolean[][] = []
  const bars: Bar[] = []
  const hidden = new Array<number>(length).fill(0)
  for (const entry of shown) {
    for (const [from, to] of runsOf(entry, start, end)) {
      const isFree = (lane: boolean[]) => !lane.slice(from, to + 1).some(Boolean)
      let lane = taken.findIndex(isFree)
      if (lane < 0) lane = taken.length
      if (lane >= maxLanes) {
        for (let day = from; day <= to; day++) hidden[day] = (hidden[day] ?? 0) + 1
        continue
      }
      const days = taken[lane] ?? new Array<boolean>(length).fill(false)
      taken[lane] = days.fill(true, from, to + 1)
      const isContinued = entry.first < start + from
      bars.push({ entry, from, to, lane, isContinued, continues: entry.last > start + to })
    }
  }
  return { bars, lanes: taken.length, hidden }
}

function runsOf({ first, last, days }: CalendarEntry, start: number, end: number): [number, number][] {
  if (!days) return [[Math.max(first, start) - start, Math.min(last, end) - start]]
  const runs: [number, number][] = []
  for (const day of days) {
    if (day < start || day > end) continue
    const run = runs.at(-1)
    if (run && run[1] === day - start - 1) run[1]++
    else runs.push([day - start, day - start])
  }
  return runs
}
