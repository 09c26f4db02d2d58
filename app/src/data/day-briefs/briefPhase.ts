import { readTime } from '@common/wallTime'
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

/** Where the day stands, and where to be next. */
export function computeShootDayPhase(brief: ShootDayBrief | null | undefined, now = new Date()): NowState {
  if (!brief || brief.date !== toIsoDay(now)) return { isShootDay: false, phase: null, ...nothing }
  const rows = brief.timeline
    .flatMap((item) => {
      const time = readTime(item.time, { nextDay: true })
      return time === null ? [] : [{ item, time }]
    })
    .sort((a, b) => a.time - b.time)
  if (!rows.length) return { isShootDay: true, phase: 'during', ...nothing }
  const minutes = now.getHours() * 60 + now.getMinutes()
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
