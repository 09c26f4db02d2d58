/*
 * Runs overbilledOf on small sets of invoices for one sub-rental of 960 net, and compares the
 * invoice it names and the excess with the expected pair.
 */
import { expect, it } from 'vitest'
import type { Invoice } from '@/data/records/invoices'
import { overbilledOf } from './overbilled'

const rental = { id: 'r', subtotal: 960, tax_amount: 0, total_amount: 960 }
const line = (unitPrice: number, id = 'r') => ({
  id: `${id} ${unitPrice}`,
  quantity: 1,
  unitPrice,
  lineNet: unitPrice,
  sourceRef: { kind: 'subrental' as const, id },
})
/**
 * Spreads `more` last, so that a case can replace the status 'sent'. Invoices without an
 * invoiceDate compare as equal in the sort, so their order in the array decides which one is last.
 */
const invoice = (id: string, lineItems: Invoice['lineItems'], more: Partial<Invoice> = {}): Invoice => ({
  id,
  status: 'sent',
  lineItems,
  ...more,
})

// In the first case 1440 - 960 leaves 480, as the line of 200 names another sub-rental.
it.each<[string, readonly Invoice[], [string, number] | undefined]>([
  ['a day that was dropped', [invoice('a', [line(1440), line(200, 'other')])], ['a', 480]],
  ['days on a second invoice', [invoice('a', [line(960)]), invoice('b', [line(480)])], ['b', 480]],
  [
    'days on an invoice that this device got before the first one',
    [
      invoice('b', [line(480)], { invoiceDate: '2026-02-01' }),
      invoice('a', [line(960)], { invoiceDate: '2026-01-01' }),
    ],
    ['b', 480],
  ],
  ['what it comes to', [invoice('a', [line(960)])], undefined],
  ['a canceled invoice', [invoice('a', [line(1440)], { status: 'cancelled' })], undefined],
  ['a draft', [invoice('a', [line(1440)], { status: 'draft' })], undefined],
  [
    'what was credited since',
    [invoice('a', [line(1440)]), invoice('n', [], { isCreditNote: true, creditsInvoiceId: 'a' })],
    undefined,
  ],
])('finds what the books bill beyond a sub-rental: %s', (_, invoices, expected) => {
  const found = overbilledOf(rental, invoices)
  expect(found ? [found.invoice.id, found.amount] : undefined).toEqual(expected)
})
