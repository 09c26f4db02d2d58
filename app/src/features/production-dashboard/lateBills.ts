import { groupBy } from '@common/groupBy'
import type { Late } from '@/data/analytics'
import { daysLate, isLate, openAmountsOf } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'

export interface LateInvoice extends Late {
  kind: 'invoice'
  invoice: Invoice
  open: number
}

/**
 * Unpaid invoices past their day, by the project that they belong to. Those of no project stand under "", and so do
 * those of projects that aren't given: many are archived before their customer has paid.
 */
export function findLateBills(
  invoices: readonly Invoice[],
  projects: readonly { id: string }[],
  today: string,
): ReadonlyMap<string, readonly LateInvoice[]> {
  const known = new Set(projects.map(({ id }) => id))
  const open = openAmountsOf(invoices)
  const late = invoices.flatMap((invoice): LateInvoice[] => {
    const amount = open.get(invoice.id) ?? 0
    if (invoice.deleted || !isLate(invoice, amount, today)) return []
    const { id, invoiceNumber } = invoice
    const days = daysLate(invoice, amount, today)
    return [{ kind: 'invoice', id, name: invoiceNumber ?? '', days, invoice, open: amount }]
  })
  return groupBy(late, ({ invoice: { linkedProjectId } }) =>
    linkedProjectId && known.has(linkedProjectId) ? linkedProjectId : '',
  )
}
