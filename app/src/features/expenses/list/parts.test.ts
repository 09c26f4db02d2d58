/*
 * Checks how bills are counted and grouped by vendor, with an address book in which one contact
 * was merged into another.
 */
import { expect, it } from 'vitest'
import { addressBookOf } from '@/data/contacts'
import type { Expense } from '@/data/records/expenses'
import { byVendor, countParts } from './parts'

it('lists the bills of a vendor together, also of merged contacts, and those whose sum nobody knows yet', () => {
  const contacts = addressBookOf([
    { id: 'old', name: 'Kranich', merged: true, mergedInto: 'kranich' },
    { id: 'kranich', name: 'Kranich Verleih' },
  ])
  const bill = (id: string, fields: Partial<Expense>): Expense => ({
    id,
    uid: 'me',
    isVendorBill: true,
    amountEur: 100,
    ...fields,
  })
  const bills = [
    bill('a', { vendorContactId: 'old' }),
    bill('b', { vendor: 'Halde', amountEur: 150 }),
    bill('c', { vendorContactId: 'kranich' }),
    bill('paid', { vendorContactId: 'kranich', paidAmount: 100 }),
    bill('unread', { vendor: 'Strom Nord', amountEur: undefined }),
  ]
  // Four of five: 'paid' has 100 paid of 100 and drops out, while 'unread' has no amount and still
  // counts.
  expect(countParts(bills).bills).toBe(4)
  // The bills of 'old' and 'kranich' make 200 together and so come before the 150 of Halde. The
  // entries are compared with the bills as handed in, so the first still has to name 'old'.
  expect(byVendor(bills, contacts)).toMatchObject([
    { vendorLabel: 'Kranich Verleih', outstanding: 200, entries: [bills[0], bills[2]] },
    { vendorLabel: 'Halde', outstanding: 150, entries: [bills[1]] },
    { vendorLabel: 'Strom Nord', outstanding: 0, entries: [bills[4]] },
  ])
})
