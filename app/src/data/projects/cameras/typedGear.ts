import { libraryIdOf } from '@/data/owned-gear'
import { nameKey } from '@/shared/utils/shape'
import type { Category, GearItem, GeneratedAs } from '@/types'
import { slotsOf } from '../gear-list/cameraSlots'
import type { PackageCard } from '../gear-list/findOrCreateCategory'
import type { GearNeed } from './packageGearNeeds'

interface TypedRow {
  row: GearItem
  key: string
  packageCardId?: string
}

const isTyped = ({ source, generatedAs, addedByRuleId, _ttSyncKey, status }: GearItem) =>
  !source && !generatedAs && !addedByRuleId && !_ttSyncKey && status !== 'canceled'

/** The rows that people put on the list themselves, as far as they can serve a camera. */
export const typedRowsOf = (categories: readonly Category[]): TypedRow[] =>
  categories.flatMap(({ name, packageCardId, items }) =>
    // Monitors need batteries of their own, of whatever model.
    name === 'Monitoring Batteries'
      ? []
      : items.filter(isTyped).map((row) => ({ row, key: nameKey(row.name), packageCardId })),
  )

/**
 * What is left of a need beside the rows that people typed; nothing where those are enough. They count towards what is
 * asked for after them: whoever adds a spare to a generated row keeps both.
 */
export function withoutTyped<Need extends GearNeed & { card?: PackageCard }>(
  need: Need,
  typedRows: readonly TypedRow[],
  before?: GeneratedAs,
): (Need & { typedUnits?: number }) | undefined {
  const { name, quantity, cameras, deviceLibraryItemId, card } = need
  const counted = before?.typedUnits ?? 0
  if (before && !need.forceQuantity) return counted ? { ...need, typedUnits: counted } : need
  const key = nameKey(name)
  const units = typedRows
    .filter(
      (typed) =>
        typed.packageCardId === card?.packageCardId &&
        (typed.key === key || (deviceLibraryItemId && libraryIdOf(typed.row) === deviceLibraryItemId)),
    )
    .flatMap(({ row }) => slotsOf(row))
    .filter((camera) => !camera || !cameras.length || cameras.includes(camera))
  const asked = before ? (before.quantity ?? quantity) + counted : 0
  const typedUnits = Math.min(units.length, quantity, counted + Math.max(0, quantity - asked))
  if (!typedUnits) return need
  const rest = quantity - typedUnits
  if (!rest) return undefined
  const unserved = cameras.filter((camera) => !units.includes(camera))
  return {
    ...need,
    quantity: rest,
    typedUnits,
    cameras: (unserved.length ? unserved : cameras).slice(0, rest),
  }
}
