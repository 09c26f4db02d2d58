import { batteriesNeededByPackage as batteryNeeds } from '@/data/devices'
import type { DeviceCatalog, Project } from '@/types'
import { packageListKey } from './cameraPackages'
import { collectNeeds, type GearSyncInput } from './collectNeeds'
import type { LeftRows } from './leftRows'
import { packageCardOf } from './packageCard'
import { sameList } from './packageRow'
import { writeNeeds } from './writeNeeds'

/**
 * Rewrites the gear that the packages, the lenses of the requirements and the carts imply. Rows that a person made
 * count, and are never touched; the project itself comes back when nothing changes.
 */
export function syncCameraPackageGearList(input: GearSyncInput): Project {
  const { project, isTemporary = false } = input
  const field = isTemporary ? 'temporaryGear' : 'categories'
  const cameraPackages = input.cameraPackages.filter((entry) => entry?.id)
  const cards = new Map(isTemporary ? cameraPackages.map((entry) => [entry.id, packageCardOf(entry)]) : [])
  const needs = collectNeeds({ ...input, cameraPackages }, cards)
  const next = writeNeeds(input, needs, cards)
  return sameList(next, project[field]) ? project : { ...project, [field]: next }
}

export interface RegenerateInput {
  project: Project
  isTemporary?: boolean
  deviceCatalog?: DeviceCatalog | null
  left?: LeftRows
}

/** Brings the generated rows of one side in line with its packages and the requirements. */
export function regeneratePackageGear({
  project,
  isTemporary = false,
  deviceCatalog,
  left,
}: RegenerateInput): Project {
  const cameraPackages = (project.settings?.[packageListKey(isTemporary)] ?? []).filter(Boolean)
  const batteriesNeededByPackage = batteryNeeds(cameraPackages, deviceCatalog)
  return syncCameraPackageGearList({
    project,
    cameraPackages,
    batteriesNeededByPackage,
    deviceCatalog,
    isTemporary,
    left,
  })
}
