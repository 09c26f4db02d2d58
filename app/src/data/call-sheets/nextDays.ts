import { usualCallTime } from '@/data/preproduction/schedule'
import { findSchedulePeriodForDate, findShootDay, listShootingDays } from '@/data/projects'
import type { CallSheet } from '@/data/records/project-sections/callSheets'
import type { Project } from '@/types'
import { callTimeOn } from './callTimes'
import { otherPlacesOf } from './collectCallSheet'
import type { DayPlan, SceneGroup } from './dayPlan'
import { paperScenes } from './scenes'
import { datesOf, isSectionOn } from './sheetValues'
import { placeOfDay, stopOfDay } from './snapshotBuilder'

interface ComingPlace {
  place: string
  address: string
}

/** What a sheet says ahead of a shooting day after its own. */
export interface ComingDay extends ComingPlace {
  /** "YYYY-MM-DD" */
  date: string
  number: number
  total: number
  /** "HH:MM"; empty where nobody has said it, and nothing is planned. */
  call: string
  /** Where else scenes of the day are shot. */
  otherPlaces?: readonly ComingPlace[]
  scenes: readonly { number: string; heading: string }[]
  cast: readonly string[]
}

/**
 * Where the crew is expected. The main place stands in for a day without one of its own, and says nothing where all scenes
 * are shot elsewhere.
 */
function placesOn(project: Project, date: string, groups: readonly SceneGroup[]): ComingPlace[] {
  const place = placeOfDay(project, date)
  const stopId = stopOfDay(project, date)?.id
  const isChosen = findSchedulePeriodForDate(project, date, ['shooting'])?.period.locationId === stopId
  const isUsed = groups.some(({ placeId }) => !placeId || placeId === stopId)
  const others = otherPlacesOf(groups, place, project.productionHub?.shootLocations)
  return [...(place && (isChosen || isUsed || !others.length) ? [place] : []), ...others].map(
    ({ name, address }) => ({ place: name, address }),
  )
}

const mostDays = 2

/** The next shooting days after a sheet, as the project plans them now; none where the sheet doesn't print them. */
export function nextDaysOf(project: Project, sheet: CallSheet, dayPlan: DayPlan): ComingDay[] {
  const last = datesOf(sheet).at(-1)
  if (!last || !isSectionOn(sheet, 'nextDays')) return []
  const coming = listShootingDays(project).filter((day) => day > last)
  return coming.slice(0, mostDays).map((date) => {
    const { day: number = 0, total = 0 } = findShootDay(project, date) ?? {}
    const groups = dayPlan.getScenesForDate(project, date)
    const [place = { place: '', address: '' }, ...otherPlaces] = placesOn(project, date, groups)
    return {
      date,
      number,
      total,
      // The schedule plans a day from the usual time on until somebody says another one.
      call: callTimeOn(project, date) || (groups.length ? usualCallTime : ''),
      ...place,
      ...(otherPlaces.length && { otherPlaces }),
      scenes: paperScenes(groups)
        .filter(({ sceneNumber }) => sceneNumber !== 'unassigned')
        .map(({ sceneNumber, heading }) => ({ number: sceneNumber, heading })),
      cast: dayPlan
        .getRequiredCastForDate(project, date)
        .map(({ name, actor }) => (actor ? `${name} (${actor})` : name)),
    }
  })
}
