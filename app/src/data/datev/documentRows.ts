/*
 * Turns one invoice, expense or till entry into the rows of a DATEV batch. Each function first
 * drops what isn't to be booked, then chooses account, contra account and tax key, and leaves the
 * format to `bookingRow`. Amounts are gross, net and VAT together. A tax key goes along only where
 * input tax is deductible and the account doesn't reckon VAT itself.
 */
import { roundMoney } from '@common/money'
import { dayOf, isInvestment, ratePartsOf, ustvaKeyOf } from '@/data/accounting'
import { assetAccountOf } from '@/data/accounting/ledger/postings/assetAccounts'
import { type AssetInBooks, accountOf, inputTaxKeyOf, partsOfExpense } from '@/data/billing'
import { isIssued } from '@/data/invoices'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import { isRecord } from '@/shared/utils/plain'
import { type AccountMap, isAutomatic, revenueAbroad, revenueAt } from './accountMap'
import { type Booking, bookingRow, type DatevRow } from './bookingRow'

type Categories = ReadonlyMap<string, ExpenseCategory>
/** Assets by their own id or by that of the gear. */
export type Assets = ReadonlyMap<string, AssetInBooks>

/**
 * Customers owe it: with a cancellation they no longer do. `closing` has what `closingUntaxedOrders` finds: a deposit is
 * taken back from the account on which it was booked.
 */
export function invoiceDatevRows(
  invoice: Invoice,
  map: AccountMap,
  closing: ReadonlySet<string> = new Set(),
): DatevRow[] {
  if (!isRecord(invoice) || !isIssued(invoice) || invoice.deleted) return []
  // Books on the debit side throughout: `bookingRow` turns a negative amount over, so −119 becomes
  // 119 with 'H'.
  const row = (amount: number, contra: string) =>
    bookingRow({
      amount,
      side: 'S',
      account: map.debitorCollective,
      contra,
      day: dayOf(invoice.invoiceDate),
      document: invoice.invoiceNumber ?? '',
      text: invoice.customerSnapshot?.name ?? '',
    })
  const parts = ratePartsOf(invoice).map(({ rate, net, vat }) => ({ rate, gross: roundMoney(net + vat) }))
  // Treatments other than the standard one have a single revenue account, so the parts are added
  // up into one row; a sum of zero gives none.
  if ((invoice.taxTreatment ?? 'standard') !== 'standard') {
    const total = roundMoney(parts.reduce((sum, { gross }) => sum + gross, 0))
    return total ? [row(total, revenueAbroad(invoice, map))] : []
  }
  // Only the untaxed part of a closing invoice goes back to the deposit's account. The copy with
  // 'kleinunternehmer' makes `revenueAbroad` pass over the company's own account for sales abroad.
  const accountAt = (rate: number) =>
    !rate && closing.has(invoice.id)
      ? revenueAbroad({ ...invoice, taxTreatment: 'kleinunternehmer' }, map)
      : revenueAt(rate, map)
  return parts.flatMap(({ rate, gross }) => (gross ? [row(gross, accountAt(rate))] : []))
}

/** What each VAT rate takes of an expense, the highest first: as the VAT return counts it. */
const portionsOf = (expense: Expense, sign: number) =>
  partsOfExpense(expense)
    .map(({ rate, net, vat }) => ({ rate, gross: roundMoney(sign * (net + vat)) }))
    .filter(({ gross }) => gross !== 0)
    .sort((one, other) => other.rate - one.rate)

/**
 * Rates other than 19 and 7 have no key, and the cell stays empty.
 */
const inputKey = (rate: number, map: AccountMap) => {
  if (rate === 19) return map.vorsteuerKey19
  if (rate === 7) return map.vorsteuerKey7
  return ''
}

export function expenseDatevRows(
  expense: Expense,
  map: AccountMap,
  categories: Categories,
  isSmallBusiness = false,
  assets: Assets = new Map(),
): DatevRow[] {
  const amount = expense?.amountEur ?? 0
  // An expense without a status counts as a draft.
  if (!isRecord(expense) || (expense.status ?? 'draft') === 'draft' || expense.deleted || !amount) return []
  const category = categories.get(expense.categoryId ?? '')
  const ustvaKey = ustvaKeyOf(expense, category)
  const isReverseCharge = !!ustvaKey?.includes('67')
  // The side already says that money comes back, so the portions have to be positive. Parts of
  // −100 and −19 are turned by the sign of the amount into 119 on 'H'; left at −119, `bookingRow`
  // would move them to 'S'.
  const isCredit = expense.eInvoice?.documentType === 'credit_note' || amount < 0
  const isAfa = expense.autoSource === 'afa'
  // What is written off over the years stands with the assets, and depreciation takes it from there.
  const assetId = isAfa
    ? expense.linkedGearItemId || expense.linkedAssetId
    : expense.linkedOwnedGearId || expense.linkedAssetId
  const asset = assets.get(assetId ?? '')
  // Without a known asset the map's general account for fixed assets steps in. Depreciation uses
  // this account as its contra in place of the suppliers' one.
  const assetAccount = asset ? assetAccountOf(asset) : map.fixedAssets
  const account = isInvestment(expense) ? assetAccount : accountOf(category)
  const hasKey = !isSmallBusiness && !!ustvaKey && !isReverseCharge && !isAutomatic(account)
  const booking: Omit<Booking, 'amount' | 'key'> = {
    side: isCredit ? 'H' : 'S',
    account,
    contra: isAfa ? assetAccount : map.creditorCollective,
    day: dayOf(expense.occurredAt ?? expense.createdAt),
    document: expense.receiptNumber ?? '',
    text: expense.vendor || expense.description || '',
  }
  // With reverse charge the whole amount stands in one row and isn't split by rate.
  const portions = isReverseCharge
    ? [{ rate: expense.taxRate ?? 0, gross: Math.abs(amount) }]
    : portionsOf(expense, Math.sign(amount))
  return portions.map((portion) =>
    bookingRow({ ...booking, amount: portion.gross, key: hasKey ? inputKey(portion.rate, map) : '' }),
  )
}

/** Own entries of the till. What it only reflects is booked with its invoice or expense. */
export function cashDatevRow(
  entry: CashBookEntry,
  map: AccountMap,
  categories: Categories,
  isSmallBusiness = false,
): DatevRow | null {
  const { type, direction, amountGross, vatRate, entryDate, belegNr, id } = entry
  const isOwn = entry.sourceType === 'native' && (type === 'income' || type === 'expense')
  if (!isOwn || !amountGross) return null
  const isIncome = type === 'income'
  // Money that runs against its type becomes negative: an income of 50 with direction 'out' is
  // −50, and `bookingRow` puts it on 'H'.
  const amount = direction === (isIncome ? 'in' : 'out') ? amountGross : 0 - amountGross
  const rate = vatRate ?? 0
  // 'S' fits both cases, since income is booked on the till and an expense on its own account with
  // the till as contra.
  const booking = {
    amount,
    side: 'S' as const,
    day: entryDate,
    document: String(belegNr ?? id),
    text: entry.counterparty || entry.description || (isIncome ? 'Bareinnahme' : 'Barausgabe'),
  }
  if (isIncome) {
    // A small business shows no VAT, so a rate stored with the entry doesn't count.
    const contra = isSmallBusiness ? revenueAt(0, map) : revenueAt(rate, map)
    return bookingRow({ ...booking, account: map.kasse, contra })
  }
  const category = categories.get(entry.categoryId ?? '')
  const account = category ? accountOf(category) : map.expenseDefault
  const ustvaKey = inputTaxKeyOf(category)
  // The same conditions as for expenses with a receipt; an entry without a known category can
  // still get a key only if `inputTaxKeyOf` gives one.
  const hasKey = !isSmallBusiness && !!ustvaKey && !ustvaKey.includes('67') && !isAutomatic(account)
  return bookingRow({ ...booking, account, contra: map.kasse, key: hasKey ? inputKey(rate, map) : '' })
}
