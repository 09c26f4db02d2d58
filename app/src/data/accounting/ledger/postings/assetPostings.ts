/*
 * Derives bookings from the assets themselves: purchases that no receipt covers, depreciation that
 * no expense holds yet, and the entry for an asset that leaves. The receipts grouped by
 * purchasesByAsset are what acquisitionsOf sets off against an asset's purchase days, so that
 * nothing bought is booked twice. openDepreciation returns expenses, which can then take the same
 * way as stored ones, while disposalPosting builds a finished journal entry.
 */
import { groupBy } from '@common/groupBy'
import { roundMoney } from '@common/money'
import {
  type AssetInBooks,
  afaInputsFromGear,
  collectAfaPostingRows,
  inputTaxOf,
  joinPostedParts,
  previewDisposal,
} from '@/data/billing'
import type { Expense } from '@/data/records/expenses'
import type { FixedAsset } from '@/data/records/fixedAssets'
import type { JournalEntry } from '@/data/records/journalEntries'
import type { OwnedGearItem } from '@/data/records/ownedGear'
import { stableId } from '@/shared/utils/stableId'
import { accounts, outputVatAccountOf, ownersAccountsOf } from '../../chart/accounts'
import { createJournalEntry } from '../journal/journalEntry'
import { assetAccountOf } from './assetAccounts'
import { leg } from './legs'
import type { PostedAsset, PostedExpense, RuleContext } from './rules'

/**
 * An expense without a status counts as a draft and so covers no purchase.
 */
const isPurchase = ({ autoSource, status = 'draft', deleted }: Expense) =>
  autoSource !== 'afa' && status !== 'draft' && !deleted

/** The expenses with which assets were bought, by asset. Each is booked once, with its receipt. */
export const purchasesByAsset = (expenses: readonly Expense[]): ReadonlyMap<string, readonly Expense[]> =>
  groupBy(
    expenses.filter((expense) => (expense.linkedOwnedGearId || expense.linkedAssetId) && isPurchase(expense)),
    ({ linkedOwnedGearId, linkedAssetId }) => linkedOwnedGearId || linkedAssetId || '',
  )

const daysBetween = (one: string, other: string) => Math.abs(Date.parse(one) - Date.parse(other))

/** What was bought without a receipt here: one purchase for each day. */
export function acquisitionsOf(
  { id, name, item }: AssetInBooks,
  receipts: readonly Expense[] = [],
  country?: string,
): PostedAsset[] {
  const { base, dates } = afaInputsFromGear(item)
  // With an opening as of 2023, units bought in 2022 drop out and those of 2023 stay.
  let open = dates.filter((day) => !item.opening || Number(day.slice(0, 4)) >= item.opening.asOfYear)
  for (const receipt of receipts) {
    const { occurredAt = '', amountEur = 0 } = receipt
    // One receipt may cover several units: with a base of 500, a net amount of 1,000 covers 2, and
    // one of 100 rounds to 0 but still covers 1.
    const units = Math.max(1, Math.round(roundMoney(amountEur - inputTaxOf(receipt, country)) / base))
    // The days nearest to the receipt are covered first. What remains in open carries over, so the
    // next receipt can only take units that are still left.
    open = open
      .toSorted((one, other) => daysBetween(one, occurredAt) - daysBetween(other, occurredAt))
      .slice(units)
  }
  // Two units with a base of 500 bought on one day become one acquisition of 1,000.
  return [...groupBy(open, (day) => day)].map(([acquisitionDate, units]) => ({
    id,
    name,
    acquisitionDate,
    acquisitionCost: roundMoney(base * units.length),
  }))
}

interface AssetLists {
  ownedGear: readonly OwnedGearItem[]
  fixedAssets: readonly FixedAsset[]
  expenses: readonly Expense[]
}

/** The depreciation of a year that nobody has posted yet, as its expenses will say it. */
export function openDepreciation(
  { ownedGear, fixedAssets, expenses }: AssetLists,
  year: number,
): PostedExpense[] {
  const assetOf = ({ linkedGearItemId, linkedAssetId }: Expense) => linkedGearItemId || linkedAssetId
  const ofYear = expenses.filter(
    ({ autoSource, afaTaxYear, deleted }) => autoSource === 'afa' && afaTaxYear === year && !deleted,
  )
  // One expense of the year is enough for an asset to count as posted, whatever its amount.
  const posted = new Set(ofYear.map(assetOf))
  return joinPostedParts(collectAfaPostingRows(ownedGear, fixedAssets, year), ofYear)
    .filter(({ id, amount }) => amount > 0 && !posted.has(id))
    .map(({ id, name, amount, source }) => ({
      id: stableId(`AfA ${year} ${id}`),
      status: 'final',
      autoSource: 'afa',
      afaTaxYear: year,
      amountEur: amount,
      occurredAt: `${year}-12-31`,
      description: `AfA ${year}: ${name}`,
      ...(source === 'gear' ? { linkedGearItemId: id } : { linkedAssetId: id }),
    }))
}

/** What is left of an asset's value goes with it, against what it brought. */
export function disposalPosting(asset: AssetInBooks, context: RuleContext): JournalEntry | null {
  const { disposal } = asset.item
  const row = disposal ? previewDisposal(asset, disposal) : undefined
  // Proceeds that were invoiced count as 0 here, so that the entry only takes out the remaining
  // value.
  const proceedsNet = row && !row.isInvoiced ? row.proceedsNet : 0
  if (!row || !(row.restbuchwert || proceedsNet)) return null
  const { date, reason, restbuchwert, gainLoss, name } = row
  const vat = context.isKleinunternehmer ? 0 : roundMoney((proceedsNet * row.vatRate) / 100)
  // A sale at exactly the remaining value counts as a gain; every other reason takes the accounts
  // for a loss.
  const isGain = reason === 'sold' && gainLoss >= 0
  const left = isGain ? accounts.assetsSoldWithGain : accounts.assetsSoldWithLoss
  // With 300 left, net proceeds of 1,000 and 19 % VAT, the debits are 1,190 and 300, the credits
  // 1,000, 190 and 300: both sides reach 1,490. Legs of 0 vanish in leg, so an asset that brought
  // nothing keeps just the last two.
  return createJournalEntry(
    {
      companyId: context.companyId,
      fiscalYearId: context.fiscalYearId ?? null,
      date,
      source: { type: 'asset', refId: asset.id },
      description: `Abgang ${name}`,
      legs: [
        ...leg(accounts.receivables, 'soll', proceedsNet + vat),
        ...leg(isGain ? accounts.assetSalesWithGain : accounts.assetSalesWithLoss, 'haben', proceedsNet),
        ...leg(outputVatAccountOf(row.vatRate), 'haben', vat),
        ...leg(
          reason === 'withdrawn_private' ? ownersAccountsOf(context.hasShares).withdrawals : left,
          'soll',
          restbuchwert,
        ),
        ...leg(assetAccountOf(asset), 'haben', restbuchwert),
      ],
    },
    context.nowIso,
  )
}
