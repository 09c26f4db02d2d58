import { roundMoney } from '@common/money'
import { inEuros, isLate, openAmountsOf } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { toIsoDay } from '@/shared/utils/dates'
import type { TaxBooks } from '../events'
import { yearlyIncome } from './summary'

interface Limits {
  near: number
  /** Whoever earned more in a year charges VAT from the next one on. */
  yearly: number
  /** Whoever earns more than this charges VAT at once. */
  blocking: number
}

export const KLEINUNTERNEHMER_LIMIT = 25_000
const german: Limits = { near: 20_000, yearly: KLEINUNTERNEHMER_LIMIT, blocking: 100_000 }
const limitsByCountry: Readonly<Record<string, Limits>> = {
  DE: german,
  AT: { near: 44_000, yearly: 55_000, blocking: 60_500 },
}

export function classifyKleinunternehmerRevenue(
  revenue: unknown,
  { near, yearly, blocking }: Limits = german,
): 'none' | 'soft' | 'hard' | 'blocking' {
  if (typeof revenue !== 'number' || !Number.isFinite(revenue)) return 'none'
  if (revenue >= blocking) return 'blocking'
  if (revenue > yearly) return 'hard'
  return revenue >= near ? 'soft' : 'none'
}

/**
 * What a small business has to know of its income on a day; null while it is far from its limit, and where nobody here
 * knows that. Whoever earned too much last year charges VAT by now, however little came in since.
 */
export function incomeLimitOn(day: string, books: TaxBooks) {
  const { country = 'DE' } = books
  const limits = Object.hasOwn(limitsByCountry, country) ? limitsByCountry[country] : undefined
  if (!limits) return null
  const { yearly, blocking } = limits
  const year = Number(day.slice(0, 4))
  const limitOf = (income: number) => (income >= blocking ? blocking : yearly)
  const before = yearlyIncome(year - 1, books)
  if (before > yearly)
    return { step: 'blocking' as const, year: year - 1, income: before, limit: limitOf(before) }
  const income = yearlyIncome(year, books)
  const step = classifyKleinunternehmerRevenue(income, limits)
  return step === 'none' ? null : { step, year, income, limit: limitOf(income) }
}

const openStatuses: readonly unknown[] = ['finalized', 'sent', 'overdue', 'partially_paid']

/** What customers still owe, in euros, less what was credited to them. */
export function computeOpenReceivables(invoices: readonly Invoice[], today = toIsoDay()) {
  const sums = { openTotal: 0, openCount: 0, overdueTotal: 0, overdueCount: 0 }
  const open = openAmountsOf(invoices)
  for (const invoice of invoices) {
    const { id, status, deleted, isStorno, isCreditNote } = invoice
    const amount = open.get(id) ?? 0
    if (!openStatuses.includes(status) || deleted || isStorno || isCreditNote || amount <= 0) continue
    const euros = inEuros(amount, invoice)
    sums.openCount++
    sums.openTotal = roundMoney(sums.openTotal + euros)
    if (!isLate(invoice, amount, today)) continue
    sums.overdueCount++
    sums.overdueTotal = roundMoney(sums.overdueTotal + euros)
  }
  return sums
}
