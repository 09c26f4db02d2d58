/*
 * Flattens the camera packages of a project into one PackageContext of names, numbers and flags.
 * selectCameraPackages picks the packages for a scope and hands them to mergePackages, which runs
 * each through readPackage and folds the results into an empty context. A project without packages
 * therefore still gets each list, only empty. Stored values are checked as they are read: a
 * section that is not a record counts as an empty one, and blank names and "None" drop out.
 */
import { batteriesNeeded } from '@/data/devices'
import { allCameraPackages } from '@/data/projects'
import { isRecord, ownValue } from '@/shared/utils/plain'
import { list, trimmedText } from '@/shared/utils/shape'
import type { CameraPackage, Project } from '@/types'
import type { Catalog } from './deviceLookup'

/**
 * "merged" reads both lists of packages; each of the others leaves one list out.
 */
export type PackageScope = 'merged' | 'permanent' | 'temporary'

/** What packages say, each list with an entry for every device: two equal cameras are two entries. */
export interface PackageContext {
  cameras: string[]
  monitors: string[]
  wireless: string[]
  lensControl: string[]
  batteries: string[]
  batteryCount: number
  lenses: string[]
  lensesDetailed: unknown[]
  storageMedia: unknown[]
  filters: unknown[]
  videoDistribution: string[]
  codecs: string[]
  sensorModes: string[]
  recordingResolutions: string[]
  aspectRatios: string[]
  baseFrameRates: string[]
  recordingFrameRates: number[]
  slowMotion: boolean
  scenarios: string[]
  matteboxes: string[]
  viewfinders: string[]
  cameraHandles: string[]
  viewfinderExtensions: string[]
  /** Body rigs, vests, arms and their accessories. */
  cameraSupport: { name: string; notes: string }[]
  tripodHeads: string[]
  tripodBowls: string[]
  tripodTypes: string[]
  spreaders: string[]
}

/**
 * The kind of each starting value decides how mergePackages combines that field, so a new field
 * needs its list, number or boolean here.
 */
export const emptyPackageContext = (): PackageContext => ({
  cameras: [],
  monitors: [],
  wireless: [],
  lensControl: [],
  batteries: [],
  batteryCount: 0,
  lenses: [],
  lensesDetailed: [],
  storageMedia: [],
  filters: [],
  videoDistribution: [],
  codecs: [],
  sensorModes: [],
  recordingResolutions: [],
  aspectRatios: [],
  baseFrameRates: [],
  recordingFrameRates: [],
  slowMotion: false,
  scenarios: [],
  matteboxes: [],
  viewfinders: [],
  cameraHandles: [],
  viewfinderExtensions: [],
  cameraSupport: [],
  tripodHeads: [],
  tripodBowls: [],
  tripodTypes: [],
  spreaders: [],
})

/** Texts of a value or list; "None" is how a chosen nothing is stored. */
export const names = (...values: unknown[]): string[] =>
  values
    .flatMap((value) => (Array.isArray(value) ? value : [value]))
    .map((value) => trimmedText(isRecord(value) ? value.name : value))
    .filter((name) => name && name !== 'None')

/**
 * The first form that gives text wins: a plain string, then a name, then manufacturer and series.
 * Since names drops blanks, a lens with only a series gets no stray space in front.
 */
export const lensName = (lens: unknown): string =>
  trimmedText(lens) ||
  trimmedText(ownValue(lens, 'name')) ||
  names(ownValue(lens, 'manufacturer'), ownValue(lens, 'series')).join(' ')

export const lensControlOf = ({ fizMotors, fizControllers, distanceSensor }: CameraPackage): string[] =>
  names(fizMotors, fizControllers, distanceSensor)

function readPackage(entry: CameraPackage, catalog: Catalog): PackageContext {
  // Answers an empty record for a missing or malformed section, so that reading a field of it
  // gives undefined instead of throwing.
  const section = (key: string) => {
    const value = ownValue(entry, key)
    return isRecord(value) ? value : {}
  }
  const rigging = section('rigging')
  const support = section('cameraSupportSystem')
  const tripod = section('tripodPreferences')
  // The two lens lists need not line up: a lens stored as plain text is only in lenses, and a
  // record without any usable name only in lensesDetailed.
  const lenses = list(entry.lenses)
  const frameRate = Number(entry.recordingFrameRate)
  // Number(null) would be 0 and pass for a stated count, so null becomes NaN here. NaN fails the
  // test for zero or more and lets batteriesNeeded decide, while a stored 0 stays 0.
  const own = Number(entry.batteryCount ?? Number.NaN)
  return {
    cameras: names(entry.camera),
    monitors: names(entry.monitor),
    wireless: names(entry.wirelessTransmitter),
    lensControl: lensControlOf(entry),
    batteries: names(entry.battery),
    batteryCount: own >= 0 ? own : (batteriesNeeded(entry, catalog) ?? 0),
    lenses: lenses.map(lensName).filter(Boolean),
    lensesDetailed: lenses.filter(isRecord),
    storageMedia: list(entry.storageMedia).filter(isRecord),
    filters: list(section('matteboxFilter').filters).filter(isRecord),
    videoDistribution: names(section('monitoring').videoDistribution),
    codecs: names(entry.codec),
    sensorModes: names(entry.sensorMode),
    recordingResolutions: names(entry.recordingResolution),
    aspectRatios: names(entry.aspectRatio),
    baseFrameRates: names(entry.baseFrameRate),
    recordingFrameRates: frameRate > 0 ? [frameRate] : [],
    slowMotion: section('slowMotion').enabled === true,
    scenarios: names(rigging.scenarios),
    matteboxes: names(section('matteboxFilter').mattebox),
    viewfinders: names(entry.viewfinder),
    cameraHandles: names(rigging.cameraHandle),
    viewfinderExtensions: names(rigging.viewfinderExtension),
    cameraSupport: [
      ...names(support.bodyRig).map((name) => ({ name, notes: '' })),
      ...names(support.vest).map((name) => ({ name, notes: trimmedText(support.vestSize) })),
      ...names(support.zAxisArm, support.mount, support.accessories).map((name) => ({ name, notes: '' })),
    ],
    tripodHeads: names(tripod.headBrand),
    tripodBowls: names(tripod.bowlType),
    tripodTypes: names(tripod.tripodTypes),
    spreaders: names(tripod.spreaderPreference),
  }
}

/** The fields of several packages in one: lists joined, counts summed. */
export function mergePackages(packages: readonly CameraPackage[], catalog: Catalog): PackageContext {
  const merged: Record<string, unknown> = { ...emptyPackageContext() }
  for (const entry of packages) {
    for (const [field, value] of Object.entries(readPackage(entry, catalog))) {
      // Two packages with 4 and 6 batteries give 10, and two with the same camera list it twice.
      // Of booleans, one true is enough.
      const before = merged[field]
      if (Array.isArray(before)) merged[field] = [...before, ...(value as unknown[])]
      else if (typeof before === 'number') merged[field] = before + (value as number)
      else merged[field] = before || value
    }
  }
  return merged as unknown as PackageContext
}

/** The packages of a scope. Projects from before there were several have a single one at the top. */
export function selectCameraPackages(
  project: Project,
  scope: PackageScope,
  catalog?: Catalog,
): { packages: CameraPackage[]; hasMulti: boolean; merged: PackageContext } {
  const { settings } = project
  // The list that is out of scope is left out of the settings altogether, so allCameraPackages
  // gets only what the scope allows.
  const packages = allCameraPackages({
    settings: {
      ...(scope !== 'temporary' && { cameraPackages: settings?.cameraPackages }),
      ...(scope !== 'permanent' && { temporaryCameraPackages: settings?.temporaryCameraPackages }),
    },
  })
  // The single package counts as a permanent one, so the temporary scope never sees it.
  const single = scope !== 'temporary' && isRecord(project.cameraPackage) ? [project.cameraPackage] : []
  const sources = packages.length ? packages : (single as unknown as CameraPackage[])
  // With only the single package, merged is filled although packages is empty and hasMulti is
  // false. Callers that loop over packages don't meet it.
  return { packages, hasMulti: packages.length > 0, merged: mergePackages(sources, catalog) }
}
