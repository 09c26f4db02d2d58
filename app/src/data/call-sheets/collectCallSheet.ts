import { groupBy } from '@common/groupBy'
import { mapsLink, resolveShootLocation, type StopLocation } from '@/data/location'
import { comingItems, findShootDay, isGearThere } from '@/data/projects'
import type { CallSheet, CallSheetSnapshot } from '@/data/records/project-sections/callSheets'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { aggregateDietaryProfiles } from '@/shared/utils/dietaryProfile'
import { isSameName } from '@/shared/utils/shape'
import type { CrewMember, Project } from '@/types'
import type { CallSheetDay, PaperPlace } from './callSheetDay'
import { callOfOtherSheet, withEarlyCalls } from './callTimes'
import { castOfSheet, withDayNotes } from './castOfSheet'
import type { DayPlan, Episode, SceneGroup } from './dayPlan'
import { peopleOfDay } from './peopleOfDay'
import { breakdownOf, computeSceneTimes, paperScenes } from './scenes'
import {
  crewByDepartment,
  effectiveSchedule,
  effectiveTechSpecs,
  isSectionOn,
  keyContactsOf,
  makerOf,
  namedDocuments,
  type SheetSection,
  weatherOn,
} from './sheetValues'
import { placeOfDay, polarOn, stopOfDay, sunOfDay, withPlacesOf } from './snapshotBuilder'

export interface SheetSources {
  project: Project
  sheet: CallSheet
  /** The crew as it is now, with what the address book knows of it: diets are never frozen. */
  crew: readonly CrewMember[]
  /** Those of them whose diets and allergies this device may not know. */
  foodToAskFor?: readonly CrewMember[]
  dayPlan: DayPlan
  equipment: CallSheetDay['equipment']
  /** The sketch of a place as a JPEG. */
  sketchOf?: (locationId: string) => string | undefined
}

/** A hotel of the sheet's own counts before that of the project. Of one that the project knows, its name is enough. */
function hotelOf({ hotel = {} }: CallSheet, { hotels }: CallSheetSnapshot): CallSheetDay['hotel'] {
  const own = Object.fromEntries(Object.entries(hotel).filter(([, text]) => text?.trim()))
  const known = hotels.find(({ name }) => name && isSameName(name, own.name))
  if (Object.keys(own).length) return { ...known, ...own }
  return hotels.find(({ isPrimary }) => isPrimary) ?? hotels[0] ?? {}
}

/** All that the paper says of one day of a sheet. */
export function collectCallSheetDay(
  { project, sheet, crew, foodToAskFor = [], dayPlan, equipment, sketchOf }: SheetSources,
  date: string,
  snapshot: CallSheetSnapshot,
): CallSheetDay {
  const shown = <T, E>(section: SheetSection, value: T, empty: E) =>
    isSectionOn(sheet, section) ? value : empty
  const schedule = effectiveSchedule(sheet, date)
  const asWritten = withPlacesOf(snapshot, project)
  const place = placeOfDay(asWritten, date)
  const stop = stopOfDay(asWritten, date)
  // The schedule may have taken the day to another place since the sheet was written.
  const called = withEarlyCalls(sheet, project, date, dayPlan)
  const polar = polarOn(asWritten, date)
  const sun = sunOfDay(asWritten, date)
  const sunText = (name: keyof typeof sun) => (polar ? '' : sun[name] || (snapshot[name] ?? ''))
  const groups = dayPlan.getScenesForDate(project, date)
  const required = dayPlan.getRequiredCastForDate(project, date)
  const number = findShootDay(project, date)
  const { crew: crewOfDay } = snapshot
  const isThere = new Set(crewOfDay.map(({ id }) => id))
  const ownParking = sheet.logistics?.parking?.trim()
  return {
    title: sheet.title ?? '',
    isPreliminary: Boolean(sheet.isPreliminary),
    project: {
      name: project.name,
      client: project.client ?? '',
      productionCompany: project.projectRequirements?.productionCompany?.name ?? '',
    },
    date,
    ...(number && { shootDayNumber: number.day, totalShootDays: number.total }),
    dayType: sheet.dayInfo?.dayType ?? '',
    schedule,
    sunrise: shown('weather', sunText('sunrise'), ''),
    sunset: shown('weather', sunText('sunset'), ''),
    polar: shown('weather', polar, null),
    header: {
      producedBy: makerOf(sheet, crewOfDay, 'producedBy'),
      directedBy: makerOf(sheet, crewOfDay, 'directedBy'),
      weather: weatherOn(sheet, [date]) || snapshot.weather || '',
    },
    place: place && printPlace(place),
    otherPlaces: otherPlacesOf(groups, place, asWritten.productionHub?.shootLocations),
    locationDetails: stop
      ? {
          // Where the sheet names no other parking, this stands in its place.
          parkingDirections: ownParking && stop.parkingDirections,
          hmuBase: stop.hmuBase,
          powerNotes: stop.powerNotes,
          logisticsNotes: stop.logisticsNotes,
          accessNotes: stop.accessNotes,
          contact: [stop.contactName, !sheet.redactPersonalData && stop.contactPhone]
            .filter(Boolean)
            .join(', '),
          sketchDataUrl: shown('sketch', sketchOf?.(stop.id), undefined),
        }
      : null,
    // The hospital as it is now: whoever needs it can't do with an older one.
    logistics: {
      ...sheet.logistics,
      hospital: sheet.logistics?.hospital?.trim() || stop?.hospital,
      parking: ownParking || stop?.parkingDirections,
    },
    notes: {
      warnings: sheet.notes?.warnings,
      ...shown('notes', sheet.notes, {}),
    },
    keyContacts: shown('keyContacts', keyContactsOf(sheet, crewOfDay), []),
    isRedacted: Boolean(sheet.redactPersonalData),
    scenes: shown(
      'scenes',
      computeSceneTimes(
        paperScenes(groups, sheet.scenes),
        schedule.crewCall,
        callOfOtherSheet(project, sheet, date) || undefined,
        { date, timeZone: place?.timezone },
      ),
      [],
    ),
    cast: shown('cast', castOfSheet(sheet, withDayNotes(snapshot.cast, required)), []).filter(
      ({ name, actor }) => name || actor,
    ),
    departmentCalls: shown('departmentCallTimes', called.schedule?.departmentCallTimes ?? [], []).filter(
      ({ label, callTime, pickupTime }) => label || callTime || pickupTime,
    ),
    breakdown: shown('breakdown', breakdownOf(groups), []),
    episodes: episodesOf(groups, dayPlan.getEpisodes(project)),
    extras: shown('extras', sheet.extras ?? [], []),
    crew: shown('crew', crewByDepartment(called, crewOfDay), []).map(({ department, people }) => ({
      department,
      rows: people,
    })),
    drives: shown('driveSchedule', sheet.driveSchedule ?? [], []),
    techSpecs: shown('techSpecs', effectiveTechSpecs(sheet, snapshot), null),
    hotel: shown('hotelCatering', hotelOf(sheet, snapshot), {}),
    catering: shown('hotelCatering', sheet.catering ?? {}, {}),
    dietary: shown(
      'dietary',
      aggregateDietaryProfiles(
        peopleOfDay(
          crew.filter(({ id }) => isThere.has(id)),
          required,
        ),
      ),
      null,
    ),
    foodToAskFor: shown(
      'dietary',
      foodToAskFor.flatMap(({ id, name }) => (isThere.has(id) && name ? name : [])),
      [],
    ),
    equipment: shown('equipment', equipment, null),
    dayGear: shown('dayGear', gearOfDay(project, date), []),
    specialNotes: shown('notes', sheet.specialNotes ?? [], []),
    locationNotes: shown('notes', sheet.locationNotes ?? [], []),
    documents: namedDocuments(project, sheet),
    safetyAssessment: shown('safety', sheet.safetyAssessment ?? {}, {}),
  }
}

const printPlace = (place: StopLocation): PaperPlace => ({
  name: place.name,
  address: place.address,
  mapsUrl: mapsLink(place),
})

/** A company move leads to another address; sets at the same one are found there. */
export function otherPlacesOf(
  groups: readonly SceneGroup[],
  place: StopLocation | null,
  places: readonly ShootLocation[] = [],
): PaperPlace[] {
  const found = [...new Set(groups.map(({ placeId }) => placeId))].flatMap(
    (id) => resolveShootLocation(id, places) ?? [],
  )
  return found
    .filter(({ name, address }) => (address ? address !== place?.address : name !== place?.name))
    .map(printPlace)
}

/** A camera has several categories, and stands there once. */
function gearOfDay({ temporaryGear }: Project, date: string): CallSheetDay['dayGear'] {
  const booked = temporaryGear.filter((category) => isGearThere(category, date))
  return [...groupBy(booked, ({ packageCardLabel, name }) => packageCardLabel || name)]
    .map(([category, parts]) => ({
      category,
      items: comingItems(parts).flatMap(({ quantity, name }) => (name.trim() ? `${quantity}× ${name}` : [])),
    }))
    .filter(({ items }) => items.length > 0)
}

/** The episodes that are worked on, in the order of the day. */
const episodesOf = (groups: readonly SceneGroup[], episodes: readonly Episode[]) =>
  [...new Set(groups.map(({ episode_id }) => episode_id))].flatMap(
    (wanted) => episodes.find(({ id }) => id === wanted) ?? [],
  )
