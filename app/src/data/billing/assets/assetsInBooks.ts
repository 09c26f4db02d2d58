import { isOwnedGearDeleted } from '@/data/owned-gear'
import type { AssetDisposal, FixedAsset } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { type AfaItem, assetToAfaItem } from '../afa/afaItem'
import { scheduleOfItem } from '../afa/bookValueSchedule'
import { isDepreciated } from '../afa/isDepreciated'
import { yearOfDay } from '../afa/unitAfa'

export interface AssetInBooks {
  /** The id of the gear item or of the asset. */
  id: string
  source: 'gear' | 'manual'
  name: string
  assetClass: string
  item: AfaItem
}

export interface SkippedOverlay {
  id: string
  linkedGearItemId: string
  reason: string
}

const isOwn = ({ owner_kind, owner_id, user_id }: OwnedGearItem) =>
  owner_kind !== 'user' || !owner_id || !user_id || owner_id === user_id

const deletedAt = ({ deleted_at, deletedAt: older }: OwnedGearItem) =>
  (deleted_at || older || '').slice(0, 10)

type Overlays = ReadonlyMap<string, FixedAsset>

const overlaysOf = (fixedAssets: readonly FixedAsset[]): Overlays =>
  new Map(
    fixedAssets.flatMap((asset) =>
      asset.source === 'gear' && asset.linkedGearItemId && !asset.deleted
        ? [[asset.linkedGearItemId, asset]]
        : [],
    ),
  )

/** Gear that was deleted while it still had a value, or in the year in which it came: its owner has to say where it went. */
function hasValueWhenDeleted(gear: OwnedGearItem, opening: FixedAsset['opening']): boolean {
  const year = yearOfDay(deletedAt(gear))
  return scheduleOfItem({ ...gear, opening: opening ?? null }).rows.some((row) => row.year === year)
}

/** What was worth nothing any more has left the books with its record. */
const disposalOf = (gear: OwnedGearItem, overlay: FixedAsset | undefined): AssetDisposal | null => {
  if (overlay?.disposal || !isOwnedGearDeleted(gear)) return overlay?.disposal ?? null
  return hasValueWhenDeleted(gear, overlay?.opening) ? null : { date: deletedAt(gear), reason: 'scrapped' }
}

export const findGearWithoutAnswer = (
  ownedGear: readonly OwnedGearItem[],
  fixedAssets: readonly FixedAsset[],
): OwnedGearItem[] => {
  const overlays = overlaysOf(fixedAssets)
  return ownedGear.filter(
    (gear) =>
      isOwnedGearDeleted(gear) &&
      isDepreciated(gear) &&
      isOwn(gear) &&
      !disposalOf(gear, overlays.get(gear.id)),
  )
}

/** Gear that is in the books and no longer there, by its id, until its disposal is recorded. */
export function findGoneGear(
  ownedGear: readonly OwnedGearItem[],
  fixedAssets: readonly FixedAsset[],
): ReadonlyMap<string, 'deleted' | 'lost'> {
  const overlays = overlaysOf(fixedAssets)
  const lost = ownedGear.filter(({ id, status }) => status === 'lost' && !overlays.get(id)?.disposal)
  return new Map([
    ...lost.map(({ id }) => [id, 'lost'] as const),
    ...findGearWithoutAnswer(ownedGear, fixedAssets).map(({ id }) => [id, 'deleted'] as const),
  ])
}

interface Books {
  assets: readonly AssetInBooks[]
  skipped: readonly SkippedOverlay[]
}

/** The assets of the lists as they stood last: another year asks for the same. */
const known = new WeakMap<readonly OwnedGearItem[], { of: readonly FixedAsset[]; books: Books }>()

/** Everything that loses its value here. Own gear stays after it was sold, also when its record was deleted since. */
export function assetsInBooks(
  ownedGear: readonly OwnedGearItem[],
  fixedAssets: readonly FixedAsset[],
): Books {
  const last = known.get(ownedGear)
  if (last?.of === fixedAssets) return last.books
  const books = readBooks(ownedGear, fixedAssets)
  known.set(ownedGear, { of: fixedAssets, books })
  return books
}

function readBooks(ownedGear: readonly OwnedGearItem[], fixedAssets: readonly FixedAsset[]): Books {
  const overlays = overlaysOf(fixedAssets)
  const gearAsset = (id: string, gear: AfaItem, overlay?: FixedAsset): AssetInBooks => ({
    id,
    source: 'gear',
    assetClass: overlay?.assetClass ?? 'equipment',
    name: overlay?.name || gear.label || gear.name || `Gear ${id.slice(0, 6)}`,
    item: gear,
  })
  const assets = ownedGear
    .filter((gear) => isOwn(gear) && isDepreciated(gear))
    .map((gear) => {
      const overlay = overlays.get(gear.id)
      const noted = {
        source: 'gear' as const,
        id: '',
        opening: overlay?.opening,
        disposal: disposalOf(gear, overlay),
      }
      return gearAsset(gear.id, assetToAfaItem(noted, gear) ?? gear, overlay)
    })
  const skipped: SkippedOverlay[] = []
  const known = new Set(ownedGear.map(({ id }) => id))
  for (const [id, overlay] of overlays) {
    if (known.has(id)) continue
    const item = overlay.gearItem && assetToAfaItem(overlay, { id, ...overlay.gearItem })
    if (item && !isDepreciated(item)) continue
    if (item) assets.push(gearAsset(id, item, overlay))
    else skipped.push({ id: overlay.id, linkedGearItemId: id, reason: 'linked gear not found' })
  }
  for (const asset of fixedAssets) {
    const item = asset.source !== 'gear' && !asset.deleted && assetToAfaItem(asset)
    const { id, name = '', assetClass = 'other' } = asset
    if (item) assets.push({ id, source: 'manual', name, assetClass, item })
  }
  return { assets, skipped }
}
