import { deviceTable, deviceValue, lensSeriesOf } from '@/data/devices'
import { generateId } from '@/shared/utils/generateId'
import type { DeviceCatalog, LensRequirements, SelectedLens } from '@/types'
import { buildSuggestionIndex, rankGearSuggestions, type SuggestionIndex } from '../gear-list/gearSuggestions'
import { isMeantBy } from '../gear-list/meantSuggestion'

type Catalog = DeviceCatalog | null | undefined

export interface CatalogLens {
  /** The lens as the catalogue names it. */
  name: string
  maker: string
  series: string
  /** "35 mm" or "24-75 mm" */
  focalLength: string
  tStop: string
  mount: string
}

/** What stands before "mm" in a name. */
const focalLengthIn = (name: string): string =>
  /\d+(?:\.\d+)?(?:[-–]\d+(?:\.\d+)?)?(?=\s?mm\b)/i.exec(name)?.[0].concat(' mm') ?? ''

const noLenses: readonly CatalogLens[] = []
const lists = new WeakMap<DeviceCatalog, readonly CatalogLens[]>()

/** The lenses of the catalogue, in its order: makers and series together, short lenses first. */
export function catalogLenses(catalog: Catalog): readonly CatalogLens[] {
  if (!catalog) return noLenses
  let list = lists.get(catalog)
  if (!list) {
    list = Object.entries(deviceTable(catalog, 'lenses')).map(([name, device]) => {
      const maker = device.brand ?? ''
      const tStop = deviceValue(device, 'tStop')
      const mounts = deviceValue(device, 'mountOptions')
      return {
        name,
        maker,
        series: lensSeriesOf(maker, name),
        focalLength: focalLengthIn(name),
        tStop: tStop ? `T${tStop}` : '',
        mount: (Array.isArray(mounts) && mounts[0]?.type) || '',
      }
    })
    lists.set(catalog, list)
  }
  return list
}

const indexes = new WeakMap<readonly CatalogLens[], SuggestionIndex>()

/** The lens of the catalogue that a text names, as it would on the gear list: "supreme 50" is one of them, "50 mm" is not. */
export function findMeantLens(catalog: Catalog, text: string): CatalogLens | undefined {
  const lenses = catalogLenses(catalog)
  let index = indexes.get(lenses)
  if (!index) {
    const devices = lenses.map(({ name, maker }) => ({ id: name, name, brand: maker, category: 'lenses' }))
    index = buildSuggestionIndex({ devices, ownedGear: [], remembered: [], favoriteIds: [] })
    indexes.set(lenses, index)
  }
  const [first] = rankGearSuggestions(index, text)
  return first && isMeantBy(index, text, first) ? lenses.find(({ name }) => name === first.name) : undefined
}

/** A lens as the requirements keep it: with what papers and shot lists say about it. */
export function newLens(catalog: Catalog, name: string): SelectedLens {
  const {
    focalLength = focalLengthIn(name),
    tStop = '',
    mount = '',
  } = catalogLenses(catalog).find((lens) => lens.name === name) ?? {}
  const millimetres = Number(focalLength.replace(' mm', ''))
  return {
    id: generateId(),
    name,
    cameraPackageIds: [],
    ...(focalLength && { focalLength }),
    ...(millimetres > 0 && { focalLengthMm: millimetres }),
    ...(tStop && { tStop }),
    ...(mount && { mount }),
  }
}

const noCameras: readonly string[] = []

/** The cameras that a lens is for; none means that all share it. */
export const camerasOfLens = (
  { assignToPackages }: Pick<LensRequirements, 'assignToPackages'>,
  lens: SelectedLens,
): readonly string[] => (assignToPackages && lens.cameraPackageIds) || noCameras

/** Changes the chosen lenses; whether they belong to cameras or days follows from what they say. */
export function withLenses(
  lenses: LensRequirements,
  update: (lens: SelectedLens[]) => SelectedLens[],
): LensRequirements {
  const selectedLenses = update(
    (lenses.selectedLenses ?? []).map((lens) => {
      const cameras = camerasOfLens(lenses, lens)
      const isSame = cameras === lens.cameraPackageIds || lens.cameraPackageIds?.length === 0
      return isSame ? lens : { ...lens, cameraPackageIds: [...cameras] }
    }),
  )
  return {
    ...lenses,
    selectedLenses,
    assignToPackages: selectedLenses.some(({ cameraPackageIds }) => cameraPackageIds?.length),
    assignDatePeriods: selectedLenses.some(({ datePeriods }) => datePeriods?.length),
  }
}

export function withLensCamera(lens: SelectedLens, cameraId: string, isChosen: boolean): SelectedLens {
  const before = lens.cameraPackageIds ?? []
  if (before.includes(cameraId) === isChosen) return lens
  // A camera that asks for it brings its row back to the gear list.
  const { _isOffList: _, ...wanted } = lens
  return isChosen
    ? { ...wanted, cameraPackageIds: [...before, cameraId] }
    : { ...lens, cameraPackageIds: before.filter((id) => id !== cameraId) }
}
