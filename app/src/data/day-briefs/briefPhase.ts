import { dayNumber, readTime } from '@common/wallTime'
import type { BriefLocation, BriefTime, ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { toIsoDay } from '@/shared/utils/dates'
import { findPlace, mapQueryOf } from './briefRoutes'

export interface NowState {
  isShootDay: boolean
  phase: 'before' | 'during' | 'after' | null
  currentItem: BriefTime | null
  nextItem: BriefTime | null
  nextLocation: { location: BriefLocation; time: string; label: string } | null
}

const nothing = { currentItem: null, nextItem: null, nextLocation: null }

/** Nobody begins longer before the call: what is earlier belongs to the night that follows. */
const longestBefore = 4 * 60
const minutesOfDay = 24 * 60

/** The rows that say a time, in minutes since the midnight before the call, in the order of the night too. */
function timedRows({ timeline, crewCall }: ShootDayBrief) {
  const rows = timeline.flatMap((item) => {
    const time = readTime(item.time, { nextDay: true })
    return time === null ? [] : [{ item, time }]
  })
  const call = readTime(crewCall) ?? rows[0]?.time ?? 0
  return rows
    .map(({ item, time }) => ({ item, time: time < call - longestBefore ? time + minutesOfDay : time }))
    .sort((a, b) => a.time - b.time)
}

/** Where the day stands, and where to be next. A night shoot goes on until its last row. */
export function computeShootDayPhase(brief: ShootDayBrief | null | undefined, now = new Date()): NowState {
  if (!brief) return { isShootDay: false, phase: null, ...nothing }
  const rows = timedRows(brief)
  const daysLater = dayNumber(toIsoDay(now)) - dayNumber(brief.date)
  const minutes = daysLater * minutesOfDay + now.getHours() * 60 + now.getMinutes()
  const isNight = daysLater === 1 && minutes <= (rows.at(-1)?.time ?? 0)
  if (daysLater !== 0 && !isNight) return { isShootDay: false, phase: null, ...nothing }
  if (!rows.length) return { isShootDay: true, phase: 'during', ...nothing }
  const next = rows.findIndex(({ time }) => time > minutes)
  const currentItem = (next < 0 ? rows.at(-1) : rows[next - 1])?.item ?? null
  const nextItem = rows[next]?.item ?? null
  const phase = !currentItem ? 'before' : nextItem ? 'during' : 'after'
  return { isShootDay: true, phase, currentItem, nextItem, nextLocation: nextPlace() }

  function nextPlace(): NowState['nextLocation'] {
    if (next < 0) return null
    for (const { item } of rows.slice(next)) {
      const location = findPlace(item.locationName, brief?.locations ?? [])
      if (location) return { location, time: item.time ?? '', label: item.label ?? '' }
    }
    const first = phase === 'before' && brief?.locations.find(mapQueryOf)
    return first ? { location: first, time: rows[0]?.item.time || brief?.crewCall || '', label: '' } : null
  }
}
