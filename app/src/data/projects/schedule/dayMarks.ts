import type { Project } from '@/types'
import { daysOfPeriods } from './moveShootingDays'
import { listShootingDays } from './shootingDays'

/** A shot by its day. "3 1 p" marks the third shooting day, which was the second one of the period p by then. */
interface Placed {
  shoot_day?: number | null
  _day?: string
}

/** The day that is meant, whatever its number is by now; undefined where an older version has set another number. */
export const markedDay = ({ shoot_day, _day }: Placed): string | undefined =>
  _day?.startsWith(`${shoot_day} `) ? _day.slice(`${shoot_day} `.length) : undefined

/** Finds shooting days again that were numbered by another schedule. */
export function readDayMarks(project: Project) {
  const dates = listShootingDays(project)
  const periods = daysOfPeriods(project)
  const guests = new Set(project.shootSchedule?._guests)
  const numberOf = (marked: string): number => {
    const period = periods.find(({ names }) => names.includes(marked))
    return dates.indexOf(period?.days[period.names.indexOf(marked)] ?? '') + 1
  }
  return {
    /** Whether the period of a shot's day still has it. */
    hasDay: (shot: Placed): boolean => numberOf(markedDay(shot) ?? '') > 0,

    /** The number of a shot's day by now. What waits for a date that another day has is not shot on that one. */
    findDay(shot: Placed): number | null | undefined {
      const { shoot_day } = shot
      const marked = markedDay(shot)
      const isWaiting = Number(shoot_day) > dates.length && guests.has(marked ?? '')
      return (marked && !isWaiting && numberOf(marked)) || shoot_day
    },

    /** The mark for a number. Where periods share the day, that of `before` counts, else the longest one. */
    markFor(day: number, before?: Placed): string | undefined {
      const known = before && markedDay(before)
      const date = dates[day - 1]
      // What waits while its own day has a date gave that up to others, and is not to follow them there.
      const isMeant = known && (date ? numberOf(known) === day : guests.has(known) || !numberOf(known))
      if (isMeant) return `${day} ${known}`
      const [owner] = periods
        .flatMap(({ days, names }) => {
          const name = date && names[days.indexOf(date)]
          return name === undefined || guests.has(name) ? [] : { name, length: days.length }
        })
        .sort((one, other) => other.length - one.length)
      return owner?.name ? `${day} ${owner.name}` : undefined
    },
  }
}
