import {
  addRecord,
  getLoaded,
  getRecord,
  getRecords,
  inOneStep,
  loadRecords,
  removeRecord,
  updateRecord,
  updateRecords,
} from '@/core/records'
import type { Changes } from '@/data/changes'
import { withKeptPartNames } from '@/data/owned-gear'
import { expenses } from '@/data/records/expenses'
import { fixedAssets } from '@/data/records/fixedAssets'
import { type OwnedGearItem, ownedGear } from '@/data/records/ownedGear'
import { isEqual } from '@/shared/utils/difference'
import { nowIso } from '@/shared/utils/plain'

export { gearOfDevice, linkGear } from './newGear'

/** No project's undo history takes these steps: `takeBack` undoes them from where they were made. */
const apart = { isAutomatic: true }

type WearEntry = NonNullable<OwnedGearItem['wear_log']>[number]
type NewItem = Omit<OwnedGearItem, 'id'> & { id?: string }

/** Several at once, as one step; answers them with their ids. */
export function addOwnedGear(items: readonly NewItem[]): OwnedGearItem[] {
  const added: OwnedGearItem[] = []
  inOneStep(() => {
    for (const item of items) added.push(addRecord(ownedGear, { created_at: nowIso(), ...item }, apart))
  }, apart)
  return added
}

type Edit = Partial<Omit<OwnedGearItem, 'id'>> | ((item: OwnedGearItem) => OwnedGearItem)

/** Parts of other items are called as the items that they link: gear lists and papers read the name there. */
const nameLinkedParts = (labels: ReadonlyMap<string, string>): void => {
  updateRecords(
    ownedGear,
    (items) =>
      items.map((item): OwnedGearItem => {
        const labelOf = ({ owned_gear_id: id, name }: { owned_gear_id?: string | null; name: string }) =>
          labels.get(id ?? '') ?? name
        if (!item.components?.some((part) => labelOf(part) !== part.name)) return item
        const components = item.components.map((part) => ({ ...part, name: labelOf(part) }))
        return withKeptPartNames(item, { ...item, components })
      }),
    apart,
  )
}

/** The damage log goes on to name parts that were renamed or removed as they were called then. */
export const updateOwnedGear = (ids: readonly string[], edit: Edit): Changes =>
  inOneStep(() => {
    const renamed = new Map<string, string>()
    for (const id of ids) {
      const label = getRecord(ownedGear, id)?.label
      updateRecord(
        ownedGear,
        id,
        (item): OwnedGearItem => {
          const edited = typeof edit === 'function' ? edit(item) : { ...item, ...edit }
          return isEqual(item, edited) ? item : withKeptPartNames(item, edited)
        },
        apart,
      )
      const next = getRecord(ownedGear, id)?.label
      if (next && next !== label) renamed.set(id, next)
    }
    if (renamed.size) nameLinkedParts(renamed)
  }, apart)

/** Deletes items, which are kept under "Deleted", from where they can come back. */
export const deleteOwnedGear = (ids: readonly string[]): Changes =>
  updateOwnedGear(ids, { deleted_at: nowIso() })

export const restoreOwnedGear = (ids: readonly string[]): Changes =>
  updateOwnedGear(ids, { deleted_at: null, deletedAt: null })

/** What was bought with an expense loses its value over the years; with nothing left that does, the expense counts itself. */
function releasePurchases(gearIds: readonly string[]): void {
  const noted = new Set(
    getRecords(fixedAssets).flatMap(({ linkedGearItemId, gearItem, deleted }) =>
      gearItem && !deleted ? linkedGearItemId : [],
    ),
  )
  const gone = new Set(gearIds.filter((id) => !noted.has(id)))
  for (const { id, linkedOwnedGearId } of getLoaded(expenses)) {
    if (linkedOwnedGearId && gone.has(linkedOwnedGearId))
      updateRecord(expenses, id, { linkedOwnedGearId: null }, apart)
  }
}

/** Deletes items for good. Where one was a part of another item, that part stays by its name. */
export async function eraseOwnedGear(ids: readonly string[]): Promise<Changes> {
  await loadRecords(expenses)
  return inOneStep(() => {
    releasePurchases(ids)
    const erased = new Map(ids.map((id) => [id, getRecord(ownedGear, id)]))
    updateRecords(
      ownedGear,
      (items) =>
        items.map((item): OwnedGearItem => {
          if (!item.components?.some(({ owned_gear_id: id }) => id && erased.has(id))) return item
          const components = item.components.map((part) => {
            const { owned_gear_id: id, ...own } = part
            return id && erased.has(id) ? { ...own, name: erased.get(id)?.label || own.name } : part
          })
          return { ...item, components }
        }),
      apart,
    )
    for (const id of erased.keys()) removeRecord(ownedGear, id, apart)
  }, apart)
}

interface WearChange {
  /** Entries to add. One whose id is in the log already takes its place: whoever notes a return twice notes it once. */
  add?: readonly WearEntry[]
  takeBack?: readonly string[]
}

/** Notes wear and damage of an item, or takes back what was noted. */
export const changeWearLog = (itemId: string, { add = [], takeBack = [] }: WearChange): Changes =>
  inOneStep(() => {
    const replaced = new Set([...takeBack, ...add.map(({ id }) => id)])
    updateRecord(
      ownedGear,
      itemId,
      (item): OwnedGearItem => {
        const log = item.wear_log ?? []
        const isKnown = log.some(({ id }) => replaced.has(id))
        if (!add.length && !isKnown) return item
        return { ...item, wear_log: [...log.filter(({ id }) => !replaced.has(id)), ...add] }
      },
      apart,
    )
  }, apart)
