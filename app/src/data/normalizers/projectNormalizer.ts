/*
 * Brings a stored project to the shape that its readers rely on, in two separate steps.
 * `normalizeProjectFields` completes settings, camera packages and requirements, then passes the
 * result through the readers of the project's sections. `moveCameraSpecsToFirstPackage` takes
 * camera fields from the requirements into the first package, where that has no value yet, and
 * converts older monitoring in all packages. The first returns its result and assigns nothing to
 * its argument, while the second writes to the project that it is given.
 */
import { isRecord, ownValue } from '@/shared/utils/plain'
import {
  holdsValue,
  list,
  mapList,
  mapRecords,
  record,
  withFields,
  withNames,
  withRowIds,
} from '@/shared/utils/shape'
import { stableId } from '@/shared/utils/stableId'
import type {
  CameraPackage,
  OpenRecord,
  Project,
  ProjectRequirements,
  ProjectSettings,
  SelectedLens,
} from '@/types'
import { readSections } from '../recordSection'
import { projectSections } from '../records/project-sections'
import { normalizeCameraPackage } from './cameraPackageNormalizer'
import { migrateInsuranceSettings } from './insuranceSettings'
import { convertLegacyMonitoring, isLegacyMonitoring } from './monitoringShape'
import { readOlderPackage } from './olderPackage'

/**
 * Older value types are converted before the normaliser sees them. An id is derived from the name
 * of the list and the package's content rather than drawn at random, so reading the same stored
 * package again gives the same id. Here `list` is that name and hides the imported helper.
 */
const normalizePackages = (value: unknown, list: string): CameraPackage[] =>
  withRowIds(
    mapRecords<CameraPackage>(value, (stored) => normalizeCameraPackage(readOlderPackage(stored))),
    (cameraPackage) => stableId(list + JSON.stringify(cameraPackage)),
  )

function normalizeSettings(value: unknown): ProjectSettings {
  const settings = record(value) as ProjectSettings
  return withFields(settings, {
    cameraPackages: normalizePackages(settings.cameraPackages, 'cameraPackages'),
    temporaryCameraPackages: normalizePackages(settings.temporaryCameraPackages, 'temporaryCameraPackages'),
    insuranceSettings: migrateInsuranceSettings(settings.insuranceSettings),
  })
}

/**
 * An entry that is no record passes through untouched, and a lens that has its list of packages
 * stays the same object.
 */
const normalizeLens = (lens: SelectedLens): SelectedLens =>
  isRecord(lens) && !Array.isArray(lens.cameraPackageIds) ? { ...lens, cameraPackageIds: [] } : lens

export function normalizeProjectRequirements(value: unknown): ProjectRequirements {
  const requirements = record(value) as ProjectRequirements
  const lenses = record(requirements.lenses)
  return withFields(requirements, {
    vehicles: list(requirements.vehicles),
    lenses: withFields(lenses, {
      selectedLenses: mapList(list<SelectedLens>(withNames(lenses.selectedLenses)), normalizeLens),
    }),
  })
}

/** Fills what every reader of a project counts on, apart from its gear list. */
export function normalizeProjectFields<T extends Partial<Project>>(project: T): T {
  if (!isRecord(project)) return project
  const stored = project as OpenRecord
  const fields: OpenRecord = {
    settings: normalizeSettings(stored.settings),
    projectRequirements: normalizeProjectRequirements(stored.projectRequirements),
  }
  // Older projects kept their temporary packages here.
  if (Array.isArray(stored.temporaryCameraPackages)) {
    // Set only where the project has such a list, so no empty one is added. The list name equals
    // the one used under the settings, which gives a package without an id the same id in both
    // places.
    fields.temporaryCameraPackages = normalizePackages(
      stored.temporaryCameraPackages,
      'temporaryCameraPackages',
    )
  }
  // Runs last, so that the section readers get the completed settings and requirements.
  return readSections(withFields(stored, fields), projectSections) as T
}

/** Fields that belong to one camera; older projects kept them once, on their requirements. */
const packageFields = [
  'rigging',
  'cameraSupportSystem',
  'tripodPreferences',
  'storageMedia',
  'matteboxFilter',
  'monitoring',
  'userButtons',
  'videoDistribution',
  'slowMotion',
]

/** Resolution, aspect ratio, frame rate, codec and colour space there are what the project delivers: they stay. */
const cameraSpecFields = ['recordingResolution', 'sensorMode', 'gamma', 'recordingFrameRate', 'slowMotion']

/**
 * A listed field goes only if it holds a value: without 'rigging', `{ rigging: 'rods', gamma: ''
 * }` leaves `{ gamma: '' }`.
 */
const withoutValues = (source: OpenRecord, fields: readonly string[]): OpenRecord =>
  Object.fromEntries(
    Object.entries(source).filter(([key, value]) => !fields.includes(key) || !holdsValue(value)),
  )

/**
 * Changes the given project itself, yet none of the records inside it: hand it a copy
 * (`{ ...project }`) of what is in memory.
 */
export function moveCameraSpecsToFirstPackage<T extends Partial<Project> | null | undefined>(project: T): T {
  const requirements = project?.projectRequirements
  if (!project || !isRecord(requirements)) return project
  project.settings ??= {}
  const packages = project.settings.cameraPackages
  const first = Array.isArray(packages) ? packages[0] : undefined
  // Without a first package there is nowhere to put the fields, so they stay on the requirements.
  if (!Array.isArray(packages) || !first) return project

  const specs = record(requirements.cameraSpecs)
  const moved: OpenRecord = {}
  const take = (source: OpenRecord, fields: readonly string[]) => {
    for (const field of fields) {
      // A value that the package has itself wins, and so does one taken earlier.
      if (holdsValue(source[field]) && !holdsValue(moved[field] ?? ownValue(first, field)))
        moved[field] = source[field]
    }
  }
  // The order matters for `slowMotion`, which is in both lists: the one on the requirements is
  // taken before the one in the camera specs.
  take(requirements, packageFields)
  take(specs, cameraSpecFields)
  const hasMoved = Object.keys(moved).length > 0
  if (hasMoved) {
    const rest: ProjectRequirements = withoutValues(requirements, packageFields)
    // The check keeps an empty `cameraSpecs` from appearing where there was none.
    if (isRecord(requirements.cameraSpecs)) rest.cameraSpecs = withoutValues(specs, cameraSpecFields)
    project.projectRequirements = rest
  }

  // Conversion follows the move, because monitoring that has just come from the requirements may
  // have the older layout. `with` copies the list, so the stored one is not written to.
  const converted = mapList(
    hasMoved ? packages.with(0, { ...first, ...moved }) : packages,
    (cameraPackage) =>
      isLegacyMonitoring(cameraPackage?.monitoring)
        ? { ...cameraPackage, monitoring: { ...convertLegacyMonitoring(cameraPackage.monitoring) } }
        : cameraPackage,
  )
  // Settings are replaced, not changed, since the caller's copy of the project still shares them
  // with the original. The same list coming back means that nothing was moved or converted.
  if (converted !== packages) project.settings = { ...project.settings, cameraPackages: converted }
  return project
}
