import { findShootDay, listShootingDays } from '@/data/projects'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import type { Project } from '@/types'
import { callTimeOn } from './callTimes'
import type { DayPlan } from './dayPlan'
import { paperScenes } from './scenes'
import { datesOf, isSectionOn } from './sheetValues'
import { placeOfDay } from './snapshotBuilder'

/** What a sheet says ahead of a shooting day after its own. */
export interface ComingDay {
  /** "YYYY-MM-DD" */
  date: string
  number: number
  total: number
  /** "HH:MM"; empty where nobody has said it. */
  call: string
  place: string
  address: string
  scenes: readonly { number: string; heading: string }[]
  cast: readonly string[]
}

const mostDays = 2

/** The next shooting days after a sheet, as the project plans them now; none where the sheet doesn't print them. */
export function nextDaysOf(project: Project, sheet: CallSheet, dayPlan: DayPlan): ComingDay[] {
  const last = datesOf(sheet).at(-1)
  if (!last || !isSectionOn(sheet, 'nextDays')) return []
  const coming = listShootingDays(project).filter((day) => day > last)
  return coming.slice(0, mostDays).map((date) => {
    const { day: number = 0, total = 0 } = findShootDay(project, date) ?? {}
    const { name: place = '', address = '' } = placeOfDay(project, date) ?? {}
    return {
      date,
      number,
      total,
      call: callTimeOn(project, date),
      place,
      address,
      scenes: paperScenes(dayPlan.getScenesForDate(project, date))
        .filter(({ sceneNumber }) => sceneNumber !== 'unassigned')
        .map(({ sceneNumber, heading }) => ({ number: sceneNumber, heading })),
      cast: dayPlan
        .getRequiredCastForDate(project, date)
        .map(({ name, actor }) => (actor ? `${name} (${actor})` : name)),
    }
  })
}
