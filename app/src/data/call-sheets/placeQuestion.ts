import { findSchedulePeriodForDate } from '@/data/projects'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import type { Project } from '@/types'
import { otherPlacesOf } from './collectCallSheet'
import type { DayPlan } from './dayPlan'
import { datesOf } from './sheetValues'
import { placeOfDay, stopOfDay } from './snapshotBuilder'

export interface PlaceQuestion {
  /** "YYYY-MM-DD" */
  date: string
  /** Where the paper leads: the main place, which stands in as long as nobody has chosen one, or the rejected one. */
  here: ShootLocation
  /** Where the first scene that is linked to a place is shot. */
  proposed: ShootLocation
  sceneNumber: string
}

/**
 * The first day of a sheet whose paper leads to the main place only because nobody has said where the day is shot, or to
 * one that has been rejected since.
 */
export function findPlaceQuestion(
  project: Project,
  sheet: CallSheet,
  dayPlan: DayPlan,
): PlaceQuestion | undefined {
  const places = project.productionHub?.shootLocations ?? []
  for (const date of datesOf(sheet)) {
    const period = findSchedulePeriodForDate(project, date, ['shooting'])?.period
    const isChosen = places.some(({ id, status }) => id && id === period?.locationId && status !== 'rejected')
    const here = stopOfDay(project, date)
    const scene = dayPlan.getScenesForDate(project, date).find(({ placeId }) => placeId)
    const proposed = places.find(({ id }) => id === scene?.placeId)
    if (!period || isChosen || !here || !scene || !proposed) continue
    // Whoever comes to the address of a set finds it there.
    if (otherPlacesOf([scene], placeOfDay(project, date), places).length)
      return { date, here, proposed, sceneNumber: scene.sceneNumber }
  }
  return undefined
}
