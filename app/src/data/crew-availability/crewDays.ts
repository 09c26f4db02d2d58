import { toDay } from '@common/wallTime'
import { shownPeriods } from '@/data/calendar'
import { crewStatusOn, temporaryStatusOn } from '@/data/projects'
import type { CrewDayStatus } from '@/data/records/project-sections/crewSchedule'
import type { CrewMember, Project, TemporaryCrewMember } from '@/types'

export interface CrewPhase {
  type: 'prep' | 'shooting' | 'return' | 'travel'
  /** The phase's place among several of its kind, from 1. */
  number?: number
  /** "YYYY-MM-DD" */
  days: string[]
}

/** The days on which somebody of the crew may be needed, in their order, each once. */
export function crewPhases(project: Project): CrewPhase[] {
  const periods = shownPeriods(project)
  const seen = new Set<number>()
  return periods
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
