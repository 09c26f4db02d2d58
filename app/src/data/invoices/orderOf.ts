/*
 * Gathers the invoices that share a chain id, adds their credit notes and sums up the issued ones.
 */
import { roundMoney } from '@common/money'
import type { Invoice } from '@/data/records/invoices'
import { isClosingInvoice } from './downPayments'
import { openAmountOf } from './openAmount'
import { isIssued } from './statuses'

/**
 * The invoices of an order that stand, what they have billed in all, and what was paid of that. `keptOf` says what a customer
 * kept for paying early.
 */
export function orderOf(
  all: readonly Invoice[],
  chainId: string | undefined,
  keptOf: (invoice: Invoice) => number = () => 0,
) {
  // Without a chain id nothing passes, otherwise `undefined === undefined` would join all invoices
  // that have no chain.
  const standing = all.filter(
    ({ deleted, isStorno, status }) => chainId && !deleted && !isStorno && status !== 'cancelled',
  )
  // Closing invoices go last and issued ones before drafts. Numeric comparison puts 9 before 10.
  const members = standing
    .filter((invoice) => invoice.chainId === chainId && !invoice.isCreditNote)
    .sort(
      (one, other) =>
        Number(isClosingInvoice(one)) - Number(isClosingInvoice(other)) ||
        Number(isIssued(other)) - Number(isIssued(one)) ||
        (one.invoiceDate ?? '').localeCompare(other.invoiceDate ?? '') ||
        (one.invoiceNumber ?? '').localeCompare(other.invoiceNumber ?? '', undefined, { numeric: true }),
    )
  // Credit notes are found by the invoice they credit, so their own chain id doesn't matter.
  const ids = new Set<unknown>(members.map(({ id }) => id))
  const invoices = [
    ...members,
    ...standing.filter((note) => note.isCreditNote && ids.has(note.creditsInvoiceId)),
  ]
  const sum = (amounts: readonly (number | undefined)[]) =>
    roundMoney(amounts.reduce<number>((total, amount) => total + (Number(amount) || 0), 0))
  const billed = sum(invoices.filter(isIssued).map(({ total }) => total))
  const open = sum(members.filter(isIssued).map((invoice) => openAmountOf(invoice, all)))
  const kept = sum(members.filter(isIssued).map(keptOf))
  // Derived from the rest: 1000 billed less a credit note of 200 is 800, and with 300 open and
  // nothing kept, 500 was paid.
  return { invoices, billed, kept, paid: roundMoney(billed - open - kept) }
}
