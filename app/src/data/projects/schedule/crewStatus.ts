import type { CrewDayStatus } from '@/data/records/project-sections/crewSchedule'
import type { CrewMember, Project, TemporaryCrewMember } from '@/types'

/** Who works on a day: the one answer for the crew's days, call sheets and double bookings. */

interface Booking {
  dateMode?: 'range' | 'specific'
  startDate?: string
  endDate?: string
  specificDates?: readonly string[]
}

/** Whether somebody who comes for single days is there on this one; without dates they always are. */
export function isBookedOn({ dateMode, specificDates, startDate, endDate }: Booking, date: string): boolean {
  if (dateMode === 'specific') return specificDates?.some((day) => day.slice(0, 10) === date) ?? false
  if (!startDate && !endDate) return true
  return (startDate || endDate || '') <= date && date <= (endDate || startDate || '')
}

const isAway = ({ unavailablePeriods = [] }: CrewMember, day: string) =>
  unavailablePeriods.some(
    ({ start, end }) => (start || end) && isBookedOn({ startDate: start, endDate: end }, day),
  )

/** What is agreed with somebody for a day. Where nothing is, they work, unless they have said that they can't. */
export const crewStatusOn = (
  { crewSchedule }: Pick<Project, 'crewSchedule'>,
  member: CrewMember,
  day: string,
): CrewDayStatus => crewSchedule?.[member.id]?.[day] ?? (isAway(member, day) ? 'unavailable' : 'confirmed')

/** What is agreed for a day with somebody who comes for some days only. */
export const temporaryStatusOn = (member: TemporaryCrewMember, day: string): CrewDayStatus => {
  if (!isBookedOn(member, day)) return 'off'
  if (isAway(member, day)) return 'unavailable'
  return 'confirmed'
}

export const isWorking = (status: CrewDayStatus): status is 'confirmed' | 'tentative' =>
  status === 'confirmed' || status === 'tentative'
