/*
 * Checks the main and temporary gear of a project together and returns the compatibility issues
 * that are not dismissed. Camera labels are first resolved to their packages, so that the check
 * can look a camera up by its label.
 */
import { type CompatibilityIssue, checkGearCompatibility } from '@/data/devices'
import type { CameraPackage, DeviceCatalog, Project } from '@/types'
import { allCameraPackages, listCameraPackageLetters } from './cameraLetters'

type CheckedProject = Pick<Project, 'categories' | 'temporaryGear' | 'settings' | 'compatibilityDismissedIds'>

/** What on a project's lists does not work together, apart from what somebody has dismissed. */
export function listMisfits(
  project: CheckedProject,
  catalog: DeviceCatalog | null | undefined,
): CompatibilityIssue[] {
  const packages = new Map(allCameraPackages(project).map((entry) => [entry.id, entry]))
  // Letters carry only an id, so the package comes from the map above; the cast relies on both
  // covering the same packages.
  const byLabel = new Map(
    listCameraPackageLetters(project).map(({ id, label }) => [label, packages.get(id) as CameraPackage]),
  )
  const { categories, temporaryGear, compatibilityDismissedIds } = project
  return checkGearCompatibility(
    [...categories, ...temporaryGear],
    catalog,
    compatibilityDismissedIds,
    byLabel,
  ).issues.filter(({ dismissed }) => !dismissed)
}
