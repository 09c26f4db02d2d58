/*
 * Turns counted notes and coins into a cash count, and its difference from the book into an entry
 * that corrects it. Amounts are rounded to cents at each step, because sums of coin values aren't
 * exact in floating point. Nothing is stored here: the input from cashDifferenceCorrectionEntry
 * still has to go through createCashEntry.
 */
import { roundMoney } from '@common/money'
import { dayOf } from '@/data/accounting'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { CashCount } from '@/data/records/cashCounts'
import { CashBookError, expectDay } from './cashBookError'
import type { CashEntryInput } from './entries'
import { cashBalance } from './ledger'

/** Notes and coins in euros. */
export const cashNotes = [500, 200, 100, 50, 20, 10, 5] as const
/**
 * The values double as keys of the denominations, written as JavaScript prints them: "0.5", not
 * "0.50".
 */
export const cashCoins = [2, 1, 0.5, 0.2, 0.1, 0.05, 0.02, 0.01] as const

export type Denominations = Readonly<Record<string, number>>

/**
 * Three coins of 0.2 give 0.6000000000000001 before rounding.
 */
export const countedTotalOf = (denominations: Denominations): number =>
  roundMoney(
    [...cashNotes, ...cashCoins].reduce((sum, value) => sum + value * piecesOf(denominations, value), 0),
  )

/**
 * Missing, negative or unreadable numbers count as 0, and 2.9 pieces as 2.
 */
const piecesOf = (denominations: Denominations, value: number) =>
  Math.max(0, Math.trunc(Number(denominations[`${value}`]) || 0))

interface CountInput {
  registerId: string
  countDate?: string | null
  denominations: Denominations
  note?: string | null
}

export function buildCashCount(
  { registerId, countDate, denominations, note }: CountInput,
  {
    currentUid,
    computedTotal,
    now,
    id,
  }: { currentUid: string; computedTotal: number; now: string; id: string },
): CashCount {
  if (!currentUid) throw new CashBookError('Owner uid is required.', 'cashCount.uid', 'uid')
  if (!registerId) throw new CashBookError('Register is required.', 'cashCount.register', 'registerId')
  if (!Number.isFinite(computedTotal)) {
    throw new CashBookError(
      'A finite computed Kassenbestand is required.',
      'cashCount.computed',
      'computedTotal',
    )
  }
  // An empty date means today, too.
  const day = countDate || dayOf(now)
  expectDay(day, 'Count date', 'cashCount.date', 'countDate')
  const countedTotal = countedTotalOf(denominations)
  // Rounded before subtracting, so the stored difference matches the two stored totals.
  const computed = roundMoney(computedTotal)
  return {
    id,
    uid: currentUid,
    registerId,
    countDate: day,
    countedTotal,
    computedTotal: computed,
    denominations: Object.fromEntries(
      [...cashNotes, ...cashCoins].map((value) => [`${value}`, piecesOf(denominations, value)]),
    ),
    difference: roundMoney(countedTotal - computed),
    correctionEntryId: null,
    note: note || null,
    createdAt: now,
  }
}

/**
 * What a count has found and the book still doesn't explain. Somebody may have looked for it since, and written down what
 * was forgotten on an earlier day.
 */
export function openDifference(count: CashCount, entries: readonly CashBookEntry[]): number {
  // Entries of the count's own day are left out, and with them a correction booked for it.
  const found = entries.filter(
    ({ createdAt, entryDate }) => createdAt > count.createdAt && entryDate < count.countDate,
  )
  // Starting from 0 leaves just the effect of these entries. If 12.50 was missing and an expense
  // of 12.50 is added for the day before, -12.5 - (-12.5) = 0 stays open.
  return roundMoney(count.difference - cashBalance({ id: count.registerId, openingBalance: 0 }, found))
}

/** What books the difference of a count; null where there is none. */
export function cashDifferenceCorrectionEntry(
  { difference, countDate }: Pick<CashCount, 'difference' | 'countDate'>,
  {
    overageCategoryId = null,
    shortageCategoryId = null,
  }: { overageCategoryId?: string | null; shortageCategoryId?: string | null } = {},
): CashEntryInput | null {
  // A difference that isn't finite counts as none.
  const amount = roundMoney(Number.isFinite(difference) ? difference : 0)
  if (!amount) return null
  // The sign moves into the type, because createCashEntry accepts only amounts above 0.
  const isOver = amount > 0
  return {
    type: isOver ? 'income' : 'expense',
    amountGross: Math.abs(amount),
    entryDate: countDate,
    vatRate: 0,
    description: `Kassendifferenz (${isOver ? 'Überschuss' : 'Fehlbetrag'})`,
    categoryId: isOver ? overageCategoryId : shortageCategoryId,
  }
}
