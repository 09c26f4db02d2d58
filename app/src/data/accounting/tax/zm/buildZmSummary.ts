import { roundMoney } from '@common/money'
import { inEuros, isIssued, resolveIntraCommunityKind } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { dayOf, invoicePayments, isWithin, ratePartsOf, type TaxBooks } from '../../events'
import { periodDays, type TaxPeriod } from '../taxPeriod'
import { isEuVatId, normalizeVatId } from './euVatId'

export interface ZmLine {
  vatId: string
  /** "L" for goods, "S" for services. */
  artCode: 'L' | 'S'
  /** The sum in whole euros. */
  base: number
  invoiceIds: readonly string[]
}

export interface ZmWarning {
  invoiceId: string
  reason: 'missing_vat_id' | 'invalid_eu_vat_id' | 'domestic_recipient'
}

export interface ZmSummary {
  period: TaxPeriod
  lines: readonly ZmLine[]
  /** Invoices that it leaves out. */
  warnings: readonly ZmWarning[]
  totalBase: number
}

function faultOf(vatId: string, home: string): ZmWarning['reason'] | null {
  if (!vatId) return 'missing_vat_id'
  if (!isEuVatId(vatId)) return 'invalid_eu_vat_id'
  return vatId.startsWith(home) ? 'domestic_recipient' : null
}

type Sales = Pick<TaxBooks, 'invoices' | 'bankTransactions' | 'bankTransactionLinks' | 'country'>

/**
 * What an invoice adds to the list of a period: its sum on its own day, and less on the day on which the customer kept
 * something for paying early, as in the VAT return.
 */
export function zmAmountsIn(period: TaxPeriod, books: Sales) {
  const isIn = isWithin(periodDays(period))
  const paymentsOf = invoicePayments({ ...books, expenses: [], expenseCategories: [] })
  return (invoice: Invoice): { day: string; net: number }[] => [
    ...[{ day: dayOf(invoice.invoiceDate), parts: ratePartsOf(invoice) }]
      .filter(isIn)
      .map(({ day, parts }) => ({ day, net: parts.reduce((sum, { net }) => roundMoney(sum + net), 0) })),
    ...paymentsOf(invoice)
      .filter((payment) => payment.discount && isIn(payment))
      .map(({ day, discount }) => ({ day, net: 0 - inEuros(discount, invoice) })),
  ]
}

/** What went to businesses elsewhere in the EU, customer by customer. */
export function buildZmSummary({ period, ...books }: Sales & { period: TaxPeriod }): ZmSummary {
  const amountsOf = zmAmountsIn(period, books)
  const warnings: ZmWarning[] = []
  const groups = new Map<string, ZmLine & { invoiceIds: string[] }>()
  for (const invoice of books.invoices) {
    if (invoice.taxTreatment !== 'reverse_charge' || !isIssued(invoice) || invoice.deleted) continue
    const amounts = amountsOf(invoice)
    if (!amounts.length) continue
    const vatId = normalizeVatId(invoice.customerSnapshot?.ustIdNr)
    const reason = faultOf(vatId, books.country ?? 'DE')
    if (reason) {
      warnings.push({ invoiceId: invoice.id, reason })
      continue
    }
    const artCode = resolveIntraCommunityKind(invoice) === 'goods' ? 'L' : 'S'
    const group = groups.get(vatId + artCode) ?? { vatId, artCode, base: 0, invoiceIds: [] }
    group.base = amounts.reduce((sum, { net }) => roundMoney(sum + net), group.base)
    group.invoiceIds.push(invoice.id)
    groups.set(vatId + artCode, group)
  }
  const lines = [...groups.entries()]
    .sort(([one], [other]) => (one < other ? -1 : 1))
    .map(([, line]) => ({ ...line, base: Math.trunc(line.base) }))
    .filter(({ base }) => base)
  return { period, lines, warnings, totalBase: lines.reduce((sum, { base }) => sum + base, 0) }
}
