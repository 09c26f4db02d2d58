import {
  buildCallSheetCrewForDate,
  getTemporaryCrewForDate,
  placeOfDay,
  withContactDetails,
} from '@/data/call-sheets'
import { camerasOfNewDay, carryForward, seedCards } from '@/data/data-management'
import { builtInTemplates } from '@/data/folder-templates'
import { allCameraPackages, findKeyCrew, frameRateText, isBookedOn, recordingSpecs } from '@/data/projects'
import type { DataProject } from '@/data/records/dataProjects'
import { folderTemplates } from '@/data/records/folderTemplates'
import type { DayCamera, DayCrew, ShootingDay } from '@/data/records/shootingDays'
import { stableId } from '@/shared/utils/stableId'
import type { Project } from '@/types'
import { getAddressBook } from '../contacts'
import { findProject } from '../projects'
import { getRecords } from '../records'
import { updateDataProject } from './dataProjects'
import { daysForReels } from './filledCards'
import { buildReportCameraPackages } from './reportCameras'
import { addShootingDay, freeDayId, getShootingDays, shootDayNumberOn } from './shootingDays'

const crewRoles = {
  dop: 'cinematographer',
  dit: 'dit',
  operator: 'operator',
  ac1: 'firstAssistant',
  ac2: 'secondAssistant',
} as const

/** Who works on a day in the roles that a report names. */
function crewOn(project: Project | undefined, date: string): DayCrew {
  if (!project) return {}
  const { crew, crewSchedule } = project
  const contacts = getAddressBook()
  const people = findKeyCrew(
    buildCallSheetCrewForDate({
      projectCrew: withContactDetails(crew, contacts),
      temporaryCrew: withContactDetails(getTemporaryCrewForDate(project, date), contacts),
      crewSchedule,
      dateStr: date,
    }),
  )
  return Object.fromEntries(
    Object.entries(crewRoles).flatMap(([field, role]) =>
      people.has(role) ? [[field, people.get(role)]] : [],
    ),
  )
}

/** The crew of a new day as the project has it. What somebody wrote otherwise the day before stays. */
function crewOfNewDay(project: Project | undefined, date: string, before: ShootingDay | undefined): DayCrew {
  const planned = crewOn(project, date)
  if (!before) return planned
  const plannedBefore = crewOn(project, before.date)
  const written = Object.entries(before.crew).filter(
    ([field, name]) => name && name !== plannedBefore[field as keyof DayCrew],
  )
  return { ...planned, ...Object.fromEntries(written) }
}

/** Where the project is on a day, as its call sheet or schedule says. */
function locationOn(project: Project | undefined, date: string): string | null {
  const place = project && placeOfDay(project, date)
  // A place that was only typed is its own address.
  return [...new Set([place?.name, place?.address])].filter(Boolean).join(', ') || null
}

/**
 * The place of a day where its report has none, or still the one that was planned when the day began. Whoever has written
 * another one meant it.
 */
export function proposedLocation(
  project: Project,
  { date, plannedLocation }: Pick<ShootingDay, 'date' | 'plannedLocation'>,
  written: string,
): string | null {
  const place = locationOn(project, date)
  const isUntouched = !written || written === plannedLocation
  return isUntouched && place !== written ? place : null
}

/** The cameras that the project has on a day, as they are planned to record. */
function camerasOn(project: Project | undefined, date: string): DayCamera[] {
  if (!project) return []
  const packages = allCameraPackages(project)
  return buildReportCameraPackages(project).flatMap((camera) => {
    const planned = packages.find(({ id }) => id === camera.packageRef)
    if (!planned) return camera
    if (!isBookedOn(planned, date)) return []
    const { frameRate, ...specs } = recordingSpecs(planned, project)
    const { sensorMode, colorSpace, gamma } = planned
    const settings = { ...specs, sensorMode, colorSpace, gamma, fps: frameRate && frameRateText(frameRate) }
    const known = Object.entries(settings).filter(([, value]) => value)
    return { ...camera, metadata: Object.fromEntries(known) }
  })
}

/**
 * Whoever copies a project mostly names it later: until its own first day, its production is called like it, unless
 * somebody has named that, too.
 */
function followName({ id, name, _named }: DataProject, project?: Project) {
  if (!_named) return
  const isFollowing = name === _named && project?.name
  updateDataProject(id, { name: isFollowing ? project.name : name, _named: null })
}

/**
 * Begins a shooting day with what the one before it had, and with what the project knows of its crew and place; answers
 * the day that there is already.
 */
export function startShootingDay(
  dataProject: DataProject,
  date: string,
  lastTemplateId: string | null = null,
): ShootingDay {
  const days = getShootingDays(dataProject.id)
  const known = days.find((day) => day.date === date)
  if (known) return known
  const earlier = days.filter((day) => day.date < date)
  const before = earlier.at(-1)
  const project = findProject(dataProject.dashboardProjectId ?? '')
  const planned = camerasOn(project, date)
  followName(dataProject, project)
  const templateIds = [...builtInTemplates, ...getRecords(folderTemplates)].map(({ id }) => id)
  const carried = carryForward({
    dataProject,
    prevShootingDay: before,
    userLastUsedTemplateId: lastTemplateId,
    knownTemplateIds: templateIds,
    projectCameras: planned,
  })
  const packageIds = new Set(project && allCameraPackages(project).map((camera) => camera.id))
  const seed = {
    ...carried,
    cameraPackages: camerasOfNewDay(carried.cameraPackages, { planned, packageIds, earlier }),
  }
  const id = freeDayId(dataProject.id, date)
  const location = locationOn(project, date)
  /** Rows with which each device begins are the same ones, too. */
  const idOf = (...row: (string | number | null)[]) => stableId(`${id} ${row.join(' ')}`)
  const cards = seedCards({
    shootingDay: seed,
    dataProject,
    priorShootingDays: daysForReels(days, undefined),
  })
  return addShootingDay({
    ...seed,
    id,
    cameraPackages: seed.cameraPackages.map((camera) => ({ ...camera, id: idOf('camera', camera.letter) })),
    ...(project && { plannedCameras: planned, plannedLocation: location }),
    templateId: seed.templateId ?? templateIds[0] ?? null,
    date,
    shootDayNumber: shootDayNumberOn(dataProject, date),
    unit: before?.unit ?? null,
    location,
    crew: crewOfNewDay(project, date, before),
    cards: cards.map((card) => ({ ...card, id: idOf(card.kind, card.cameraLetter, card.reelNumber) })),
  })
}
