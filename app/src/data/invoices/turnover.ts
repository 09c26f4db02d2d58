import type { Invoice } from '@/data/records/invoices'
import { inEuros } from './euros'
import { isIssued } from './statuses'

/** The sum of all issued invoices, in euros. */
export function turnoverOf(invoices: readonly Invoice[]): number {
  let sum = 0
  for (const invoice of invoices) {
    if (isIssued(invoice)) sum += inEuros(invoice.total ?? 0, invoice)
  }
  return sum
}
