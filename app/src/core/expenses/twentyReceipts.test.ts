/*
 * Files twenty expenses of many kinds through the same calls that the app uses, then reads them
 * through four separate calculations: CSV, aging of open bills, VAT and cash. Their totals are
 * fixed numbers that also fit each other, so a rounding slip in one of them shows up.
 */
import { roundMoney } from '@common/money'
import { expect, it } from 'vitest'
import { readCashEvents, readVatEvents } from '@/data/accounting/events'
import {
  expensesToCsv,
  isOpenBill,
  payablesAging,
  splitByRates,
  splitGrossByTaxRate,
  taxFieldsOf,
} from '@/data/billing'

import { createEmptyState } from '@/data/createEmptyState'
import { expenses } from '@/data/records/expenses'
import { parseCsv } from '@/shared/utils/io/parseCsv'
import { getLoaded, loadRecords } from '../records'
import { replaceAppState } from '../state'
import { createExpense, moveExpense, payBill } from '.'

const day = '2026-03-10'
const file = (amountOriginal: number, taxRate: number, more = {}) => {
  const tax = splitGrossByTaxRate(amountOriginal, taxRate)
  // What comes in last wins: a receipt with several rates replaces the tax that was split at a
  // single one.
  const { id } = createExpense({ amountOriginal, taxRate, ...tax, occurredAt: day, ...more })
  moveExpense(id, 'final')
  return id
}

/** The sums were written with a pencil. */
it('files twenty receipts, and list, CSV, open bills and VAT agree to the cent', async () => {
  replaceAppState(createEmptyState())
  await loadRecords(expenses)
  for (const taxi of [18.5, 23, 59.9, 24.9, 133.75]) file(taxi, 7)
  for (const thing of [12, 86.37, 41.65, 79.99, 7.49, 39.99, 64.2]) file(thing, 19)
  file(9.85, 0)
  const printed = [
    { ratePercent: 7, taxAmount: 14 },
    { ratePercent: 19, taxAmount: 3.83 },
  ]
  // 14 of tax at 7% belongs to 214 gross and 3.83 at 19% to 24, together 238. At 19% alone the tax
  // would be 38.
  file(238, 19, taxFieldsOf(238, splitByRates(238, printed)))
  file(49, 0, { currencyOriginal: 'USD', fxRate: 0.92 })
  // Comes to 18.264863 and counts as 18.26.
  file(19.99, 0, { currencyOriginal: 'USD', fxRate: 0.9137 })
  file(-59.5, 19)
  const bill = { isVendorBill: true, dueDate: '2026-03-24' }
  const rental = file(1190, 19, { ...bill, vendor: 'Kranich Verleih' })
  payBill(rental, { amount: 800, date: '2026-04-02' })
  file(357, 19, { ...bill, vendor: 'Studio Süd' })
  payBill(file(412.5, 0, bill), { amount: 412.5, date: '2026-03-20' })

  const all = getLoaded(expenses)
  const rows = parseCsv(expensesToCsv(all, { categories: [], projects: [], locale: 'en' }).slice(1))
  const inEuros = rows.slice(1).map((row) => Number(row[6]))
  expect([all.length, roundMoney(inEuros.reduce((sum, amount) => sum + amount, 0))]).toEqual([20, 2802.93])
  // 390 left of the rental and 357 still unpaid, both 17 days late; the bill paid in full is gone.
  expect(payablesAging(all.filter(isOpenBill), '2026-04-10')).toMatchObject({ d1_30: 747, total: 747 })

  const books = { invoices: [], expenses: all, expenseCategories: [], taxation: 'soll' as const }
  const vatOf = (wanted: number) =>
    roundMoney(readVatEvents(books).reduce((sum, { rate, vat }) => sum + (rate === wanted ? vat : 0), 0))
  // Bills count with their whole VAT, paid or not: the rental brings 190 although 390 is open.
  expect([vatOf(7), vatOf(19)]).toEqual([31.01, 294.29])
  const paid = readCashEvents(books).reduce((sum, { net, vat }) => sum + net + vat, 0)
  // All expenses less what is still open: 2802.93 - 747.
  expect(roundMoney(paid)).toBe(2055.93)
})
