import {
  computeSunTimes,
  findStop,
  resolveStopLocation,
  type StopLocation,
  sunTimeText,
  withMaster,
} from '@/data/location'
import { findSchedulePeriodForDate, projectVehicles } from '@/data/projects'
import type {
  CallSheetGear,
  CallSheetSnapshot,
  CallSheetTechSpecs,
  CallSheetVehicle,
} from '@/data/records/project-sections/callSheets'
import type { ProductionHotel, ShootLocation } from '@/data/records/project-sections/productionHub'
import { nowIso } from '@/shared/utils/plain'
import type { CrewMember, GearItem, Project, TemporaryCrewMember } from '@/types'
import { callTimeOn } from './callTimes'
import { buildCallSheetCrewForDate } from './crewOfDay'
import type { RequiredCast } from './dayPlan'
import { datesOf } from './sheetValues'

const listOf = <T>(value: readonly T[] | undefined): readonly T[] => (Array.isArray(value) ? value : [])

export const snapshotShootLocations = ({ productionHub }: Pick<Project, 'productionHub'>): ShootLocation[] =>
  listOf(productionHub?.shootLocations).map((place) => ({
    id: place.id,
    name: place.name ?? '',
    address: place.address ?? '',
    coordinates: place.coordinates ?? '',
    timezone: place.timezone ?? '',
    isPrimary: Boolean(place.isPrimary),
    parkingDirections: place.parkingDirections ?? '',
    hmuBase: place.hmuBase ?? '',
    powerNotes: place.powerNotes ?? '',
    logisticsNotes: place.logisticsNotes ?? '',
  }))

export const snapshotHotels = ({ productionHub }: Pick<Project, 'productionHub'>): ProductionHotel[] =>
  listOf(productionHub?.hotels).map((hotel) => ({
    id: hotel.id,
    name: hotel.name ?? '',
    address: hotel.address ?? '',
    phone: hotel.phone ?? '',
    departmentRooms: hotel.departmentRooms ?? '',
    isPrimary: Boolean(hotel.isPrimary),
  }))

const isRental = ({ providerAssignments }: GearItem) =>
  listOf(providerAssignments).some(({ type }) => type === 'rental')

export const snapshotGearList = ({ categories }: Pick<Project, 'categories'>): CallSheetGear[] =>
  listOf(categories).flatMap((category) =>
    listOf(category.items)
      .filter(({ id }) => id)
      .map((item) => ({
        id: item.id,
        categoryId: category.id ?? '',
        quantity: Number.isFinite(Number(item.quantity ?? Number.NaN)) ? Number(item.quantity) : 1,
        isRental: isRental(item),
      })),
  )

const snapshotVehicles = (project: Project): CallSheetVehicle[] =>
  projectVehicles(project.projectRequirements).map(({ id, type = '', plate = '', driver = '' }) => ({
    id,
    type,
    plate,
    driver,
  }))

/** What the first camera records, and through which lenses. */
export function techSpecsOf({ settings, projectRequirements }: Project): CallSheetTechSpecs {
  const [camera] = listOf(settings?.cameraPackages)
  const { lenses, cameraSpecs = {} } = projectRequirements ?? {}
  const names = listOf(lenses?.selectedLenses).flatMap(({ name }) => (name ? [name] : []))
  const series = [lenses?.manufacturer, lenses?.series].filter(Boolean).join(' ')
  return {
    camera: camera?.camera ?? '',
    lenses: names.length ? names : series ? [series] : [],
    sensorMode: camera?.sensorMode || cameraSpecs.sensorMode || '',
    codec: camera?.codec || cameraSpecs.codec || '',
    resolution: camera?.recordingResolution || cameraSpecs.recordingResolution || '',
    framerate: String(camera?.baseFrameRate || cameraSpecs.baseFrameRate || ''),
  }
}

/** The places as they were when the sheet was written; those that came later as they are now. */
export function withPlacesOf({ locations }: CallSheetSnapshot, project: Project): Project {
  const live = listOf(project.productionHub?.shootLocations)
  const written = new Map(locations.map((place) => [place.id, place]))
  const known = new Set(live.map(({ id }) => id))
  const shootLocations = [
    ...live.map((place) => ({ ...place, ...written.get(place.id) })),
    ...locations.filter(({ id }) => !known.has(id)),
  ]
  return { ...project, productionHub: { ...project.productionHub, shootLocations } }
}

/** Whoever changes a place on a sheet means its paper too: the copy there follows in the same step. */
export function withPlacesOnSheet(project: Project, sheetId: string): Project {
  const fresh = (snapshot: CallSheetSnapshot, date: string): CallSheetSnapshot => ({
    ...snapshot,
    ...sunOfDay(project, date),
    locations: snapshotShootLocations(project),
    hotels: snapshotHotels(project),
  })
  const callSheets = project.callSheets?.map((sheet) => {
    const [date] = datesOf(sheet)
    if (sheet.id !== sheetId || !sheet.snapshot || !date) return sheet
    const later = Object.entries(sheet.daySnapshots ?? {})
    return {
      ...sheet,
      changedAt: nowIso(),
      snapshot: fresh(sheet.snapshot, date),
      ...(later.length && {
        daySnapshots: Object.fromEntries(later.map(([day, snapshot]) => [day, fresh(snapshot, day)])),
      }),
    }
  })
  return { ...project, ...(callSheets && { callSheets }) }
}

/** A shooting period comes before one of preparations. */
const periodOfDay = (project: Project, date: string) =>
  (findSchedulePeriodForDate(project, date, ['shooting']) ?? findSchedulePeriodForDate(project, date))?.period

/** Where the crew has to be that day. */
export const placeOfDay = (project: Project, date: string) =>
  resolveStopLocation(project, periodOfDay(project, date))

/** What tells the place of a day from others: its address, which its sets share, or its name where it has none. */
export function siteOfDay(project: Project, date: string): string | undefined {
  const place = placeOfDay(project, date)
  return place?.address || place?.name
}

/** Where a day is shot, with all that the project knows of the place. */
export function stopOfDay(project: Project, date: string): ShootLocation | undefined {
  const stop = findStop(project, periodOfDay(project, date))
  return stop && withMaster(stop, project.productionHub?.shootLocations ?? [])
}

function sunAbove(place: StopLocation | null, date: string) {
  const { lat, lng } = place?.coordinates ?? {}
  return lat === undefined || lng === undefined ? null : computeSunTimes(lat, lng, date)
}

/** Sunrise and sunset of the day; empty where nobody knows the coordinates of the place. */
export function sunOfDay(project: Project, date: string) {
  const place = placeOfDay(project, date)
  const { sunrise, sunset } = sunAbove(place, date) ?? {}
  return {
    sunrise: sunTimeText(sunrise, place?.timezone),
    sunset: sunTimeText(sunset, place?.timezone),
  }
}

/** Whether the sun stays up ("day") or down ("night") all day, as it does in the far north. */
export const polarOn = (project: Project, date: string) =>
  sunAbove(placeOfDay(project, date), date)?.polar ?? null

export interface SnapshotSource {
  project: Project
  dateStr: string
  projectCrew: readonly CrewMember[]
  temporaryCrew: readonly TemporaryCrewMember[]
  getRequiredCastForDate: (date: string) => readonly RequiredCast[]
}

/** All that a sheet takes from its project, frozen as it is now. */
export function buildCallSheetSnapshot({
  project,
  dateStr,
  projectCrew,
  temporaryCrew,
  getRequiredCastForDate,
}: SnapshotSource): CallSheetSnapshot {
  return {
    snapshotAt: nowIso(),
    weather: '',
    ...sunOfDay(project, dateStr),
    techSpecs: techSpecsOf(project),
    crew: buildCallSheetCrewForDate({
      projectCrew,
      temporaryCrew,
      crewSchedule: project.crewSchedule,
      dateStr,
    }),
    locations: snapshotShootLocations(project),
    hotels: snapshotHotels(project),
    vehicles: snapshotVehicles(project),
    gearList: snapshotGearList(project),
    cast: getRequiredCastForDate(dateStr).map(({ id, name, actor = '' }) => ({ id, name, actor })),
    callTime: callTimeOn(project, dateStr),
  }
}
