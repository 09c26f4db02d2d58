import { dayNumber, toDay } from '@common/wallTime'
import { shownPeriods } from '@/data/calendar'
import { bookedDays, crewStatusOn, type ScheduledProject, temporaryStatusOn } from '@/data/projects'
import type { CrewDayStatus } from '@/data/records/project-sections/crewSchedule'
import type { CrewMember, Project, TemporaryCrewMember } from '@/types'

export interface CrewPhase {
  /** "other": days outside of the schedule, for which somebody is booked alone. */
  type: 'prep' | 'shooting' | 'return' | 'travel' | 'other'
  /** The phase's place among several of its kind, from 1. */
  number?: number
  /** "YYYY-MM-DD" */
  days: string[]
}

/** The days on which somebody of the crew may be needed, in their order, each once; `kept` are others that stay among them. */
export function crewPhases(
  project: ScheduledProject & { temporaryCrew?: readonly TemporaryCrewMember[] },
  kept: readonly string[] = [],
): CrewPhase[] {
  const periods = shownPeriods(project)
  const seen = new Set<number>()
  const phases = periods
    .map((period) => {
      const ofKind = periods.filter(({ type }) => type === period.type)
      return { ...period, number: ofKind.length > 1 ? ofKind.indexOf(period) + 1 : undefined }
    })
    .sort((a, b) => a.first - b.first)
    .flatMap(({ type, number, days }): CrewPhase[] => {
      const fresh = days.filter((day) => !seen.has(day))
      for (const day of fresh) seen.add(day)
      return fresh.length ? [{ type, ...(number && { number }), days: fresh.map(toDay) }] : []
    })
  const booked = (project.temporaryCrew ?? []).flatMap(bookedDays)
  const others = new Set([...booked, ...kept.map(dayNumber)].filter((day) => !seen.has(day)))
  const days = [...others].sort((one, other) => one - other).map(toDay)
  return days.length ? [...phases, { type: 'other', days }] : phases
}

/** The days of a project on which one person can be needed: nobody else comes on somebody's own days. */
export const daysFor = (member: TemporaryCrewMember, phases: readonly CrewPhase[]): string[] => {
  const own = new Set(bookedDays(member).map(toDay))
  return phases.flatMap(({ type, days }) => (type === 'other' ? days.filter((day) => own.has(day)) : days))
}

const following: Record<CrewDayStatus, CrewDayStatus> = {
  off: 'confirmed',
  confirmed: 'tentative',
  tentative: 'unavailable',
  unavailable: 'off',
}

export const withNextStatus = (project: Project, member: CrewMember, day: string): Project => ({
  ...project,
  crewSchedule: {
    ...project.crewSchedule,
    [member.id]: {
      ...project.crewSchedule?.[member.id],
      [day]: following[crewStatusOn(project, member, day)],
    },
  },
})

/** Books somebody for one more day, or for one less; a period becomes its days. */
export function withBookedDay(
  member: TemporaryCrewMember,
  day: string,
  days: readonly string[],
): TemporaryCrewMember {
  const booked = new Set(
    member.dateMode === 'specific'
      ? member.specificDates
      : days.filter((other) => temporaryStatusOn(member, other) === 'confirmed'),
  )
  if (!booked.delete(day)) booked.add(day)
  return { ...member, dateMode: 'specific', specificDates: [...booked].filter(Boolean).sort() }
}
