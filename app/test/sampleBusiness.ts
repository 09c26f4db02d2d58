/*
 * Fills a part of the application's state with business papers for one invented freelancer. Every
 * record is derived from its index, which picks customer, state and date by cycling through short
 * lists. Apart from the invoices, dates are counted back from the present day, so the records keep
 * their age while the calendar dates move.
 */
import type { Expense } from '@/data/records/expenses'
import type { AppState } from '../src/types'
import { manyInvoices } from './manyInvoices'
import { sampleQuote } from './sampleQuote'

const dayMs = 24 * 60 * 60 * 1000
/**
 * Gives the date in UTC. A negative number of days lies ahead: quote 0 is valid until
 * `dayBefore(-14)`, two weeks from now, whereas quote 4 ran out six days ago.
 */
const dayBefore = (days: number) => new Date(Date.now() - days * dayMs).toISOString().slice(0, 10)

const customers = ['Halligkind Film GmbH', 'Fjordlys Film', 'Studio Murmel', 'Achterdeck Pictures']
const customerOf = (index: number) => ({
  name: customers[index % customers.length] ?? '',
  street: 'Speicherweg 8',
  postalCode: '20457',
  city: 'Hamburg',
  countryCode: 'DE',
})
/**
 * As many states as customers, so both cycle in step and each customer's quotes all have the same
 * state. The three states of orders and deliveries shift against the customers.
 */
const quoteStates = ['draft', 'sent', 'accepted', 'declined'] as const
const orderStates = ['sent', 'acknowledged', 'draft'] as const
const deliveryStates = ['sent', 'delivered', 'draft'] as const
const expenseStates = ['draft', 'final', 'paid', 'submitted'] as const
const sellers = ['Parkhaus Speicherstadt', 'Tankstelle Nord', 'Hotel Deichblick', 'Kranich Verleih']

const repeat = <Entry>(count: number, make: (index: number) => Entry): Entry[] =>
  Array.from({ length: count }, (_, index) => make(index))

/**
 * The base amount is 20.00 net plus 19 percent, 23.80 in all with 3.80 tax. The factor runs from 1
 * to 9 and applies to both, so the rate stays right.
 */
const expense = (index: number): Expense => ({
  id: `expense-${index}`,
  status: expenseStates[index % expenseStates.length],
  vendor: sellers[index % sellers.length],
  occurredAt: dayBefore(index * 3),
  amountEur: 23.8 * (1 + (index % 9)),
  taxAmountEur: 3.8 * (1 + (index % 9)),
  taxRate: 19,
})

/**
 * The sums are written out and must be changed along with the line: 3 × 640 = 1920, 19 percent of
 * it is 364.80, together 2284.80.
 */
const sold = (index: number) => ({
  customerSnapshot: customerOf(index),
  lineItems: [{ id: 'camera', description: 'Camera package', quantity: 3, unitPrice: 640, taxRate: 19 }],
  subtotal: 1920,
  taxAmount: 364.8,
  total: 2284.8,
  currency: 'EUR',
})

/** Papers, receipts and gear of a busy freelancer, `count` of each, for the pictures of the pages about money. */
export const sampleBusiness = (count: number): Partial<AppState> => ({
  invoices: manyInvoices(count),
  customerQuotes: repeat(count, (index) =>
    sampleQuote({
      id: `quote-${index}`,
      quoteNumber: `ANG-2026-${String(index + 1).padStart(4, '0')}`,
      status: quoteStates[index % quoteStates.length],
      issueDate: dayBefore(index * 5),
      validUntil: dayBefore(index * 5 - 14),
      customerSnapshot: customerOf(index),
    }),
  ),
  orderConfirmations: repeat(count, (index) => ({
    ...sold(index),
    id: `order-${index}`,
    status: orderStates[index % orderStates.length],
    orderConfirmationNumber: `AB-2026-${String(index + 1).padStart(4, '0')}`,
    issueDate: dayBefore(index * 5),
  })),
  deliveryNotes: repeat(count, (index) => ({
    id: `delivery-${index}`,
    status: deliveryStates[index % deliveryStates.length],
    deliveryNoteNumber: `LS-2026-${String(index + 1).padStart(4, '0')}`,
    customerSnapshot: customerOf(index),
    createdAt: `${dayBefore(index * 5)}T08:00:00.000Z`,
    lineItems: [{ id: 'camera', description: 'Camera package', orderedQuantity: 1 }],
  })),
  cashRegisters: [
    {
      id: 'till',
      name: 'Hauptkasse',
      openingBalance: 250,
      openingBalanceDate: dayBefore(90),
      currency: 'EUR',
      status: 'active',
    },
  ],
  expenses: repeat(count, expense),
  damageReports: repeat(count, (index) => ({
    id: `damage-${index}`,
    project_id: 'kaltes-ufer',
    incident_date: dayBefore(index * 7),
    location: 'Old slipway',
    description: 'Matte box fell off the rods',
    affected_items: ['LMB 4x5 matte box'],
    estimated_repair_cost: 180,
  })),
})
