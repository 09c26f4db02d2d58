import { actingUid } from '@/data/auth'
import { AssetValidationError, createFixedAsset, validateFixedAsset } from '@/data/billing'
import type { Changes } from '@/data/changes'
import { type Expense, expenses } from '@/data/records/expenses'
import { type FixedAsset, fixedAssets, type GearInBooks } from '@/data/records/fixedAssets'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { isEqual } from '@/shared/utils/difference'
import { stableId } from '@/shared/utils/stableId'
import { belongsToActive, stampActive } from '../companies/scopeNow'
import { addRecord, getLoaded, getRecord, getRecords, inOneStep, updateRecord } from '../records'

export type AssetFields = Partial<Omit<FixedAsset, 'id' | 'uid' | 'createdAt' | 'updatedAt'>>

const kept = ({
  label,
  purchase_price,
  purchase_date,
  purchase_dates,
  depreciation_years,
  depreciation_method,
  quantity,
  quantity_total,
}: OwnedGearItem): GearInBooks => ({
  label,
  purchase_price,
  purchase_date,
  purchase_dates,
  depreciation_years,
  depreciation_method,
  quantity: quantity_total ?? quantity,
})

function change(id: string, fields: AssetFields): void {
  const asset = getRecord(fixedAssets, id)
  const verdict = validateFixedAsset({ ...asset, ...fields })
  if (!verdict.valid) throw new AssetValidationError(verdict.reason)
  updateRecord(fixedAssets, id, fields)
}

const create = (fields: AssetFields, id?: string): FixedAsset => {
  const asset = stampActive(createFixedAsset(fields, { currentUid: actingUid() }))
  // Whoever makes the same record on another device does so at another time.
  return addRecord(fixedAssets, id ? { ...asset, id, createdAt: undefined } : asset)
}

/** The expense with which an asset was bought: it depreciates, so it isn't deducted a second time. */
export const isPurchaseOf = ({ linkedAssetId, autoSource, deleted }: Expense, assetId: string): boolean =>
  linkedAssetId === assetId && autoSource !== 'afa' && !deleted

function linkPurchase(assetId: string, expenseId: string | null): void {
  for (const expense of getLoaded(expenses)) {
    if (isPurchaseOf(expense, assetId) && expense.id !== expenseId)
      updateRecord(expenses, expense.id, { linkedAssetId: null })
  }
  if (expenseId) updateRecord(expenses, expenseId, { linkedAssetId: assetId })
}

/** Changes an asset, or adds one without an `id`. `purchaseId` is the expense that bought it. Answers its id. */
export function saveAsset(id: string | undefined, fields: AssetFields, purchaseId?: string | null): string {
  let saved = id
  inOneStep(() => {
    if (id) change(id, fields)
    else saved = create({ ...fields, source: 'manual' }).id
    if (saved && purchaseId !== undefined) linkPurchase(saved, purchaseId)
  })
  return saved ?? ''
}

/** Two devices that note something of the same item make one record. */
const noteIdOf = (gearId: string) => stableId(`books of gear ${gearId}`)

/** What the books add to a piece of own gear. With it goes what they need of the item itself. */
export function noteOnGear(gear: OwnedGearItem, fields: AssetFields): Changes {
  const note = getRecords(fixedAssets).find(
    (asset) => asset.source === 'gear' && asset.linkedGearItemId === gear.id && belongsToActive(asset),
  )
  const gearItem = kept(gear)
  const whole = { ...fields, gearItem: isEqual(note?.gearItem, gearItem) ? note?.gearItem : gearItem }
  return inOneStep(() => {
    if (note) change(note.id, note.deleted ? { ...whole, deleted: false } : whole)
    else create({ ...whole, source: 'gear', linkedGearItemId: gear.id }, noteIdOf(gear.id))
  })
}

/** Takes an asset out of the register. The books keep its record, and its purchase counts as an expense again. */
export const deleteAsset = (id: string): Changes =>
  inOneStep(() => {
    updateRecord(fixedAssets, id, { deleted: true })
    linkPurchase(id, null)
  })
