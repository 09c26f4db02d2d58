import { mapRecords, withFields } from '@/shared/utils/shape'
import type { CameraPackage, DeviceCatalog, GearItem, Project } from '@/types'
import { assignCameraPackageLetters, cameraLabelOf } from './cameraLetters'
import { cartNeeds, type GearNeed, lensNeeds, packageNeeds } from './packageGearNeeds'
import { packageSource } from './packageRow'

const madeNameOf = ({ generatedAs, name }: GearItem): string => generatedAs?.name ?? name

/** The rows say one or the other while a camera gets another letter. */
const isFor = ({ generatedAs, cameraAssignments }: GearItem, label: string): boolean =>
  !!generatedAs?.cameras?.includes(label) || !!cameraAssignments?.includes(label)

/** Whether the list has a row of that name for the camera, or for any: then nobody has taken it off. */
export const hasRowFor = (rows: readonly GearItem[], name: string, label?: string): boolean =>
  rows.some((row) => madeNameOf(row) === name && (!label || isFor(row, label)))

/**
 * Notes on cameras, lenses and carts that a person took these rows of theirs off the list, or put them back: else the
 * next edit of a camera would bring them back.
 */
export function noteOffList(project: Project, rows: readonly GearItem[], isOff = true): Project {
  const made = rows.filter(({ source }) => source === packageSource)
  if (!made.length) return project
  const letters = assignCameraPackageLetters(project)
  const onCameras = (list: CameraPackage[] | undefined) =>
    mapRecords<CameraPackage>(list, (entry) => {
      const label = cameraLabelOf(letters.get(entry.id)?.letter ?? '')
      const names = new Set(made.filter((row) => isFor(row, label)).map(madeNameOf))
      const others = (entry._offList ?? []).filter((name) => !names.has(name))
      return names.size ? { ...entry, _offList: isOff ? [...others, ...names] : others } : entry
    })
  // Lenses and carts ask for one row each: a mark is enough.
  const markFor = (needs: readonly GearNeed[]) =>
    needs.some(({ name }) => hasRowFor(made, name)) ? { _isOffList: isOff } : {}
  const { settings = {}, projectRequirements, cartsAccessories } = project
  const lenses = projectRequirements?.lenses
  return {
    ...project,
    settings: {
      ...settings,
      cameraPackages: onCameras(settings.cameraPackages),
      temporaryCameraPackages: onCameras(settings.temporaryCameraPackages),
    },
    ...(lenses?.selectedLenses && {
      projectRequirements: {
        ...projectRequirements,
        lenses: {
          ...lenses,
          selectedLenses: lenses.selectedLenses.map((lens) =>
            withFields(lens, markFor(lensNeeds(lens, [], null))),
          ),
        },
      },
    }),
    ...(cartsAccessories && {
      cartsAccessories: cartsAccessories.map((cart) => withFields(cart, markFor(cartNeeds(cart)))),
    }),
  }
}

/** What a camera asks for anew comes back: a device that was chosen again, or a number that somebody typed since. */
export function forgetOffList(
  before: CameraPackage,
  after: CameraPackage,
  deviceCatalog: DeviceCatalog | null | undefined,
): CameraPackage {
  if (!after._offList?.length) return after
  const [was, is] = [before, after].map(
    (entry) => new Map(packageNeeds(entry, '', deviceCatalog, undefined).map((need) => [need.name, need])),
  )
  const offList = after._offList.filter((name) => {
    const need = is?.get(name)
    return need && (!need.isTyped || need.quantity === was?.get(name)?.quantity)
  })
  return offList.length === after._offList.length ? after : { ...after, _offList: offList }
}
