import { record } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

/** What a day can be for somebody, in the order in which lists offer it. */
export const crewDayStatuses = ['confirmed', 'tentative', 'unavailable', 'off'] as const
export type CrewDayStatus = (typeof crewDayStatuses)[number]

/** Who works on which day: by the id of the crew row, then by the day ("YYYY-MM-DD"). Missing means confirmed. */
export type CrewSchedule = Readonly<Record<string, Readonly<Record<string, CrewDayStatus>>>>

declare module '@/types/project' {
  interface ProjectSections {
    crewSchedule?: CrewSchedule
  }
}

export const crewSchedule = projectSection('crewSchedule', {
  read: (stored) => record(stored) as CrewSchedule,
})
