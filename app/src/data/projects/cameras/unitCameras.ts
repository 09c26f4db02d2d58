import { batteriesNeededByPackage } from '@/data/devices'
import type { DeviceCatalog, GearItem, Project } from '@/types'
import { slotsOf, withSlots } from '../gear-list/cameraSlots'
import { allCameraPackages, assignCameraPackageLetters, cameraLabelOf } from './cameraLetters'
import { packageNeeds } from './packageGearNeeds'
import { packageSource, sameList } from './packageRow'

type Cameras = Pick<Project, 'settings'>
type Catalog = DeviceCatalog | null | undefined

/** How many units of a row each camera asks for, as a label for each of them. */
function askedFor({ generatedAs: was }: GearItem, project: Cameras, catalog: Catalog): string[] {
  const packages = allCameraPackages(project)
  const letters = assignCameraPackageLetters(project)
  const batteries = batteriesNeededByPackage(packages, catalog)
  return packages.flatMap((entry) => {
    const label = cameraLabelOf(letters.get(entry.id)?.letter ?? '')
    if (!was?.cameras?.includes(label)) return []
    return packageNeeds(entry, label, catalog, batteries.get(entry.id))
      .filter(({ name, category }) => name === was.name && category === was.category)
      .flatMap(({ quantity }) => Array.from({ length: quantity }, () => label))
  })
}

/**
 * The label of each unit's camera; empty where it has none. A row that camera packages wrote names each camera once,
 * however many units are for it: until a person gives them out, the packages say whose they are.
 */
export function camerasOfUnits(item: GearItem, project: Cameras, catalog: Catalog): string[] {
  const slots = slotsOf(item)
  const { source, cameraAssignments = [], generatedAs } = item
  const [camera, ...others] = generatedAs?.cameras ?? []
  const isAsWritten = source === packageSource && sameList(generatedAs?.cameras, cameraAssignments)
  if (!camera || !isAsWritten || slots.length <= cameraAssignments.length) return slots
  if (!others.length) return slots.map(() => camera)
  const asked = askedFor(item, project, catalog)
  // Fewer than they ask for are shared: nobody knows whose are left out.
  return asked.length ? [...asked, ...slots.slice(asked.length).fill('')] : slots
}

/** What the label of each unit says of cameras. Where they outnumber the units, they share them: each label names all. */
export function camerasOnLabels(item: GearItem, project: Cameras, catalog: Catalog): string[] {
  const units = Math.max(1, Math.trunc(item.quantity))
  const slots = camerasOfUnits(item, project, catalog).map((camera) => camera.trim())
  if (slots.length <= units) return slots
  const all = [...new Set(slots.filter(Boolean))].join(', ')
  return Array.from({ length: units }, () => all)
}

/** The units shared out among cameras; where there are fewer, each serves several. */
function shareOut(cameras: readonly string[], quantity: number): string[] {
  const units = Math.max(1, Math.trunc(Number(quantity)) || 1)
  if (cameras.length > units) return [...cameras]
  return Array.from(
    { length: units },
    (_, unit) => cameras[Math.floor((unit * cameras.length) / units)] ?? '',
  )
}

/** Gives the row to a camera or takes it away. Where somebody keeps units as spares, it takes one of these. */
export function toggleCamera(
  item: GearItem,
  label: string,
  isOn: boolean,
  project: Cameras,
  catalog: Catalog,
): GearItem {
  if (slotsOf(item).includes(label) === isOn) return item
  const slots = camerasOfUnits(item, project, catalog)
  const cameras = [...new Set(slots.filter(Boolean))]
  if (!cameras.length || !slots.includes('')) {
    const wanted = isOn ? [...cameras, label] : cameras.filter((camera) => camera !== label)
    return withSlots(item, shareOut(wanted, item.quantity))
  }
  return withSlots(
    item,
    isOn ? slots.with(slots.indexOf(''), label) : slots.map((slot) => (slot === label ? '' : slot)),
  )
}
