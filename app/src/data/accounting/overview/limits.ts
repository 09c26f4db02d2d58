import { roundMoney } from '@common/money'
import { inEuros, isLate, openAmountsOf } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { toIsoDay } from '@/shared/utils/dates'
import type { TaxBooks } from '../events'
import { yearlyIncome } from './summary'

/** Whoever earned more in a year charges VAT from the next one on. */
export const KLEINUNTERNEHMER_LIMIT = 25_000
/** Whoever earns more than this charges VAT at once. */
const blockingLimit = 100_000
const warningLimit = 20_000

export function classifyKleinunternehmerRevenue(revenue: unknown): 'none' | 'soft' | 'hard' | 'blocking' {
  if (typeof revenue !== 'number' || !Number.isFinite(revenue)) return 'none'
  if (revenue >= blockingLimit) return 'blocking'
  if (revenue > KLEINUNTERNEHMER_LIMIT) return 'hard'
  return revenue >= warningLimit ? 'soft' : 'none'
}

/**
 * What a small business has to know of its income on a day; null while it is far from its limit. Whoever earned too much
 * last year charges VAT by now, however little came in since.
 */
export function incomeLimitOn(day: string, books: TaxBooks) {
  const year = Number(day.slice(0, 4))
  const before = yearlyIncome(year - 1, books)
  if (before > KLEINUNTERNEHMER_LIMIT) return { step: 'blocking' as const, year: year - 1, income: before }
  const income = yearlyIncome(year, books)
  const step = classifyKleinunternehmerRevenue(income)
  return step === 'none' ? null : { step, year, income }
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
