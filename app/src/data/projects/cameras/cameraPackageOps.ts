import { generateId } from '@/shared/utils/generateId'
import { deepClone, isRecord } from '@/shared/utils/plain'
import type { CameraPackage, DeviceCatalog, Project, ProjectSettings, SpecialSetupEntry } from '@/types'
import {
  allCameraPackages,
  assignCameraPackageLetters,
  cameraLabelOf,
  changeCameraPackages,
  letterOf,
} from './cameraLetters'
import { regeneratePackageGear } from './cameraPackageGearSync'
import { addCameraPackage, packageListKey } from './cameraPackages'
import { withoutOldNotes } from './deviceNotes'
import type { LeftRows } from './leftRows'
import { moveCameraGear } from './moveCameraGear'
import { forgetOffList } from './offList'
import { dateSetupGear, linkSpecialSetupGear, moveSetupGear, removeSetupGear } from './specialSetupGear'

interface PackageInput {
  project: Project
  packageId: string
  deviceCatalog?: DeviceCatalog | null
  /** What left the gear list a moment ago, and comes back as it was. */
  left?: LeftRows
}

const packagesOf = (settings: ProjectSettings | undefined, isTemporary: boolean): CameraPackage[] =>
  (settings?.[packageListKey(isTemporary)] ?? []).filter(Boolean)

const letterIn = (project: Project, packageId: string): string =>
  assignCameraPackageLetters(project).get(packageId)?.letter ?? ''

/** Permanent and temporary gear are made anew: a lens can change sides with the package that uses it. */
export const regenerateAllPackageGear = (
  project: Project,
  deviceCatalog: DeviceCatalog | null | undefined,
  left?: LeftRows,
): Project =>
  [false, true].reduce(
    (current, isTemporary) => regeneratePackageGear({ project: current, isTemporary, deviceCatalog, left }),
    project,
  )

/** Changes one package and, in the same update, the gear that it implies. */
export function updateCameraPackage({
  project,
  packageId,
  deviceCatalog,
  left,
  update,
}: PackageInput & { update: (cameraPackage: CameraPackage) => CameraPackage }): Project {
  for (const isTemporary of [false, true]) {
    const packages = packagesOf(project.settings, isTemporary)
    const index = packages.findIndex(({ id }) => id === packageId)
    const current = packages[index]
    if (!current) continue
    const updated = update(current)
    if (updated === current) return project
    const next = forgetOffList(current, withoutOldNotes(current, updated), deviceCatalog)
    const settings = { ...project.settings, [packageListKey(isTemporary)]: packages.with(index, next) }
    const changed = regeneratePackageGear({
      project: { ...project, settings },
      isTemporary,
      deviceCatalog,
      left,
    })
    return isTemporary ? dateSetupGear(changed, next, letterIn(changed, packageId), current) : changed
  }
  return project
}

/** Removes a package with its gear; the other cameras' rows get their new letters at once. */
export function removeCameraPackage({ project, packageId, deviceCatalog }: PackageInput): Project {
  const removed = allCameraPackages(project).find(({ id }) => id === packageId)
  if (!removed) return project
  const letter = letterIn(project, packageId)
  const without = (list: CameraPackage[] | undefined) =>
    (list ?? []).filter((entry) => entry?.id !== packageId)
  const next = changeCameraPackages(
    removeSetupGear(project, removed.specialSetups ?? [], letter),
    (settings) => ({
      ...settings,
      cameraPackages: without(settings.cameraPackages),
      temporaryCameraPackages: without(settings.temporaryCameraPackages),
    }),
  )
  return regenerateAllPackageGear(next, deviceCatalog)
}

/** The setups of a copied camera, with entries of their own in place of links to the other camera's rows. */
function copySetups(project: Project, { specialSetups = [], setupTransitions = [] }: CameraPackage) {
  const rows = new Map(
    [...project.categories, ...project.temporaryGear].flatMap(({ items }) =>
      items.map((row) => [row.id, row]),
    ),
  )
  const copyEntry = ({ linkedItemId, quantityOverride, ...entry }: SpecialSetupEntry): SpecialSetupEntry => {
    const { name, quantity, deviceLibraryItemId } = rows.get(linkedItemId ?? '') ?? entry
    return { ...entry, id: generateId(), name, quantity, deviceLibraryItemId }
  }
  const newIds = new Map<unknown, string>(specialSetups.map(({ id }) => [id, generateId()]))
  return {
    specialSetups: specialSetups.map((setup) => ({
      ...setup,
      id: newIds.get(setup.id) as string,
      items: (setup.items ?? []).map(copyEntry),
      gearItems: (setup.gearItems ?? []).map(copyEntry),
      cables: (setup.cables ?? []).map(copyEntry),
    })),
    setupTransitions: setupTransitions.map((transition) =>
      isRecord(transition)
        ? {
            ...transition,
            fromSetupId: newIds.get(transition.fromSetupId) ?? transition.fromSetupId,
            toSetupId: newIds.get(transition.toSetupId) ?? transition.toSetupId,
          }
        : transition,
    ),
  }
}

/** Adds a copy of a package at the end of its list, under the next letter and with gear of its own. */
export function duplicateCameraPackage({ project, packageId, deviceCatalog }: PackageInput): {
  project: Project
  cameraPackage?: CameraPackage
} {
  const source = allCameraPackages(project).find(({ id }) => id === packageId)
  if (!source) return { project }
  const isTemporary = packagesOf(project.settings, true).includes(source)
  const { id, label, letterIndex, _offList, videoDistribution, ...fields } = source
  // Two transmitters on one channel would disturb each other.
  const { channel, ...wireless } = videoDistribution ?? {}
  const added = addCameraPackage(project, {
    isTemporary,
    fields: {
      ...deepClone(fields),
      ...(videoDistribution && { videoDistribution: deepClone(wireless) }),
      ...copySetups(project, source),
    },
  })
  const { cameraPackage } = added
  const cameraLetter = letterOf(cameraPackage.letterIndex ?? 0)
  const withSetups = (cameraPackage.specialSetups ?? []).reduce(
    (current, setup) => linkSpecialSetupGear({ project: current, setup, cameraLetter, isTemporary }),
    added.project,
  )
  return { cameraPackage, project: regenerateAllPackageGear(withSetups, deviceCatalog) }
}

/** Moves a package within its list; every camera keeps its letter. */
export function reorderCameraPackages(
  project: Project,
  isTemporary: boolean,
  from: number,
  to: number,
): Project {
  const packages = packagesOf(project.settings, isTemporary)
  if (from === to || !packages[from] || !packages[to]) return project
  return changeCameraPackages(project, (settings) => {
    const list = packagesOf(settings, isTemporary)
    const [moved] = list.splice(from, 1)
    return { ...settings, [packageListKey(isTemporary)]: list.toSpliced(to, 0, moved as CameraPackage) }
  })
}

export interface MovePackageInput extends PackageInput {
  /** "toTemporary", else back to the whole shoot. */
  direction: string
  dates?: { startDate?: string; endDate?: string }
}

/** Moves a package between the whole shoot and a rental period of its own, and its gear with it. */
export function movePackageBetweenViews({
  project,
  packageId,
  direction,
  dates,
  deviceCatalog,
}: MovePackageInput): Project {
  const toTemporary = direction === 'toTemporary'
  if (!packagesOf(project.settings, !toTemporary).some(({ id }) => id === packageId)) return project
  const moved = changeCameraPackages(project, (settings) => {
    const source = packagesOf(settings, !toTemporary)
    const cameraPackage = source.find(({ id }) => id === packageId) as CameraPackage
    const { startDate = '', endDate = '' } = (toTemporary && dates) || {}
    return {
      ...settings,
      [packageListKey(!toTemporary)]: source.filter((entry) => entry !== cameraPackage),
      [packageListKey(toTemporary)]: [
        ...packagesOf(settings, toTemporary),
        { ...cameraPackage, startDate, endDate },
      ],
    }
  })
  const cameraPackage = packagesOf(moved.settings, toTemporary).at(-1) as CameraPackage
  const letter = letterIn(moved, packageId)
  const withSetups = moveSetupGear(moved, cameraPackage, letter, toTemporary)
  return regenerateAllPackageGear(
    moveCameraGear(withSetups, cameraPackage, cameraLabelOf(letter), toTemporary, deviceCatalog),
    deviceCatalog,
  )
}
