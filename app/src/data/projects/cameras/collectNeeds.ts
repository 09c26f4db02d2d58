import type { CameraPackage, DeviceCatalog, GearItem, Project } from '@/types'
import type { PackageCard } from '../gear-list/findOrCreateCategory'
import { assignCameraPackageLetters, cameraLabelOf, letterOf } from './cameraLetters'
import type { LeftRows } from './leftRows'
import { hasRowFor } from './offList'
import { cartNeeds, type GearNeed, lensNeeds, packageNeeds } from './packageGearNeeds'
import { type CollectedNeed, packageSource } from './packageRow'
import { keyOf, rowKey } from './rowKeys'

/** What the list needs, by the row that it belongs to. */
export type Needs = ReadonlyMap<string, CollectedNeed>

export interface GearSyncInput {
  project: Project
  /** The packages of the side that is written. */
  cameraPackages: readonly CameraPackage[]
  /** Package id to batteries; absent where the need is not known. */
  batteriesNeededByPackage: ReadonlyMap<string, number>
  deviceCatalog?: DeviceCatalog | null
  isTemporary?: boolean
  /** Rows that left a moment ago: what is needed again comes back with all it had. */
  left?: LeftRows
}

/** Takes a need of one package, or of the whole project. */
type AddNeed = (need: GearNeed, packageId?: string) => void

/** What the packages, the lenses of the requirements and the carts ask for, in the order in which rows are written. */
export function collectNeeds(
  {
    project,
    cameraPackages,
    batteriesNeededByPackage,
    deviceCatalog,
    isTemporary = false,
    left,
  }: GearSyncInput,
  cards: ReadonlyMap<string, PackageCard>,
): Needs {
  const labels = labelsOf(project, cameraPackages)
  const { generated, apart } = generatedRowsOf(project, isTemporary, left)
  const needs = new Map<string, CollectedNeed>()
  const add: AddNeed = (need, id) => {
    const card = cards.get(id ?? '')
    const isApart = id && apart.has(keyOf({ ...need, packageCardId: card?.packageCardId, packageId: id }))
    addTo(needs, need, { card, packageId: isApart ? id : undefined })
  }

  for (const entry of cameraPackages) {
    const label = labels.get(entry.id) as string
    for (const need of packageNeeds(entry, label, deviceCatalog, batteriesNeededByPackage.get(entry.id))) {
      if (!entry._offList?.includes(need.name) || hasRowFor(generated, need.name, label)) add(need, entry.id)
    }
  }
  addLenses({ project, isTemporary, deviceCatalog, labels, generated, add })
  if (!isTemporary) addCarts(project, generated, add)
  return needs
}

const labelsOf = (
  project: Project,
  cameraPackages: readonly CameraPackage[],
): ReadonlyMap<string, string> => {
  const letters = assignCameraPackageLetters(project)
  return new Map(
    cameraPackages.map(({ id }, index) => [id, cameraLabelOf(letters.get(id)?.letter ?? letterOf(index))]),
  )
}

/** The rows that packages have written, and which of them stand apart for one package alone. */
function generatedRowsOf(project: Project, isTemporary: boolean, left: LeftRows | undefined) {
  const apart = new Set(left?.keys())
  const generated: GearItem[] = []
  for (const category of project[isTemporary ? 'temporaryGear' : 'categories']) {
    for (const item of category.items) {
      if (item.source === packageSource) generated.push(item)
      if (item.generatedAs?.packageId) apart.add(keyOf(rowKey(item, category)))
    }
  }
  return { generated, apart }
}

/** One row for each name, category and card: it sums the units and lists each camera once. */
function addTo(
  needs: Map<string, CollectedNeed>,
  need: GearNeed,
  { card, packageId }: Pick<CollectedNeed, 'card' | 'packageId'>,
) {
  const key = keyOf({ ...need, packageCardId: card?.packageCardId, packageId })
  const known = needs.get(key)
  if (!known) {
    needs.set(key, { ...need, card, packageId })
    return
  }
  known.quantity += need.quantity
  known.forceQuantity &&= need.forceQuantity
  known.onlyIfPresent &&= need.onlyIfPresent
  known.isTyped &&= need.isTyped
  known.cameras = [...new Set([...known.cameras, ...need.cameras])]
  known.deviceLibraryItemId ||= need.deviceLibraryItemId
}

/** Whether a person took the gear of a lens or a cart off the list. */
const isOff = (
  { _isOffList }: { _isOffList?: boolean },
  needs: readonly GearNeed[],
  generated: readonly GearItem[],
): boolean => !!_isOffList && !needs.some(({ name }) => hasRowFor(generated, name))

interface LensInput {
  project: Project
  isTemporary: boolean
  deviceCatalog: DeviceCatalog | null | undefined
  labels: ReadonlyMap<string, string>
  generated: readonly GearItem[]
  add: AddNeed
}

function addLenses({ project, isTemporary, deviceCatalog, labels, generated, add }: LensInput) {
  const { selectedLenses = [], assignToPackages } = project.projectRequirements?.lenses ?? {}
  const letters = assignCameraPackageLetters(project)
  const permanentIds = new Set(project.settings?.cameraPackages?.map((entry) => entry?.id))
  for (const lens of selectedLenses) {
    const chosen = assignToPackages === false ? [] : (lens?.cameraPackageIds ?? [])
    const assigned = chosen.filter((id) => letters.has(id))
    // A lens that a permanent package uses is there for the whole shoot: no card asks for it again.
    const isPermanent = !assigned.length || assigned.some((id) => permanentIds.has(id))
    if (isPermanent === isTemporary || isOff(lens, lensNeeds(lens, [], null), generated)) continue
    if (isTemporary) {
      for (const id of assigned) {
        for (const need of lensNeeds(lens, [labels.get(id) as string], deviceCatalog)) add(need, id)
      }
      continue
    }
    const users = assigned.flatMap((id) => labels.get(id) ?? [])
    const onlyUser = assigned.length === 1 ? assigned[0] : undefined
    for (const need of lensNeeds(lens, users, deviceCatalog)) add(need, onlyUser)
  }
}

function addCarts({ cartsAccessories }: Project, generated: readonly GearItem[], add: AddNeed) {
  for (const cart of cartsAccessories ?? []) {
    const needs = cartNeeds(cart)
    if (isOff(cart, needs, generated)) continue
    for (const need of needs) add(need)
  }
}
