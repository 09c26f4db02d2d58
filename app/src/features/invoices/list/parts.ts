/*
 * Tells which invoices belong to which part of the list, and counts and sums those parts. partOf
 * filters and sumUp counts with the same tests in `isIn`, so a change there affects both. The
 * parts overlap: `all` includes drafts, and what sumUp counts as overdue is also counted as open.
 */
import { inEuros, isIssued, isLate } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'

export type Part = 'all' | 'drafts' | 'open' | 'overdue'

interface Money {
  open: ReadonlyMap<string, number>
  today: string
}

const isIn: Readonly<Record<Part, (invoice: Invoice, money: Money) => boolean>> = {
  all: () => true,
  drafts: (invoice) => !isIssued(invoice),
  open: (invoice, { open }) => isIssued(invoice) && (open.get(invoice.id) ?? 0) > 0,
  overdue: (invoice, { open, today }) => isLate(invoice, open.get(invoice.id) ?? 0, today),
}

/**
 * For `all` the very same array comes back, not a copy.
 */
export const partOf = (invoices: readonly Invoice[], part: Part, money: Money): readonly Invoice[] =>
  part === 'all' ? invoices : invoices.filter((invoice) => isIn[part](invoice, money))

/** How many invoices of each part there are, and what they come to in euros. */
export function sumUp(invoices: readonly Invoice[], money: Money) {
  const counts: Record<Part, number> = { all: invoices.length, drafts: 0, open: 0, overdue: 0 }
  let open = 0
  let overdue = 0
  for (const invoice of invoices) {
    if (isIn.drafts(invoice, money)) counts.drafts++
    if (!isIn.open(invoice, money)) continue
    // Turned into euros before adding, so currencies don't mix. With 100 not yet due and 50 late,
    // `open` is 150 and `overdue` 50.
    const amount = inEuros(money.open.get(invoice.id) ?? 0, invoice)
    counts.open++
    open += amount
    if (!isIn.overdue(invoice, money)) continue
    counts.overdue++
    overdue += amount
  }
  return { counts, open, overdue }
}
