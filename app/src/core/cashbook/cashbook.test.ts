/*
 * Runs the cash book against a storage service on a mocked file system and compares the entries a
 * till holds after each step. Entries come about in three ways here: booked directly, derived from
 * expenses and invoices by the follower that `followDocuments` registers, or committed as received
 * records, as if another device had written them. `checkCashBook` then settles what the devices
 * disagree on. `takeBack` undoes a step by the changes it returned, so several tests keep those.
 */
import { storageFactory } from 'opfs-mock'
import { beforeEach, expect, it, vi } from 'vitest'
import { dayOf } from '@/data/accounting'
import { buildCashCount, findLate } from '@/data/cashbook'
import { asCancelled, buildCancellation } from '@/data/invoices'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { cashRegisters } from '@/data/records/cashRegisters'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { createStorageService } from '@/data/storageService'
import { toIsoDay } from '@/shared/utils/dates'
import { nowIso } from '@/shared/utils/plain'
import { payInvoice, settleCredit } from '../invoices'
import {
  addRecord,
  getRecord,
  inOneStep,
  loadRecords,
  receivedRecords,
  takeBack,
  updateRecord,
} from '../records'
import { connectStorage } from '../state'
import {
  addCashEntry,
  addCashRegister,
  bookDifference,
  checkCashBook,
  closePeriod,
  editCashRegister,
  enterToday,
  entriesOf,
  followDocuments,
  reverseEntry,
  saveCashCount,
} from '.'

// Each test gets a storage of its own. The records are loaded up front because `entriesOf` reads
// only what is loaded, and some tests never wait for anything. Vitest runs the returned function
// after the test.
beforeEach(async () => {
  vi.stubGlobal('navigator', { onLine: true, storage: await storageFactory() })
  for (const level of ['warn', 'info'] as const) vi.spyOn(console, level).mockReturnValue()
  const service = createStorageService()
  await connectStorage(service)
  await Promise.all([cashBookEntries, expenses, invoices].map((kind) => loadRecords(kind)))
  return () => service.dispose()
})

const opening = { openingBalance: 100, openingBalanceDate: '2026-01-01' }
/**
 * Rows of number, description and gross amount in the order of their numbers. Direction and day
 * are left out, so a reversal looks just like the entry that it reverses.
 */
const book = (till: string) =>
  entriesOf(till)
    .toSorted((one, other) => one.belegNr - other.belegNr)
    .map(({ belegNr, description, amountGross }) => [belegNr, description, amountGross])

it('changes the till in the step that says something was paid in cash', async () => {
  const { id } = addCashRegister({ name: 'Hauptkasse', ...opening })
  // Has to come before the first document: the follower sees only changes made after it was added.
  await followDocuments()
  const expense = addRecord(expenses, {
    vendor: 'Bäcker',
    amountEur: 8,
    occurredAt: '2026-04-01',
    paymentMethod: 'cash',
    cashRegisterId: id,
  })
  expect(book(id)).toEqual([[1, 'Barausgabe — Bäcker', 8]])
  // Changes the entry that is there already: number 1 goes from 8 to 9 and no second one appears.
  updateRecord(expenses, expense.id, { amountEur: 9 })
  addRecord(invoices, { id: 'i', status: 'sent', total: 119, customerSnapshot: { name: 'Grünspan' } })
  const paid = payInvoice('i', { paidAt: '2026-04-02', paymentMethod: 'cash', registerId: id }, '')
  expect(book(id)).toEqual([
    [1, 'Barausgabe — Bäcker', 9],
    [2, 'Bareinnahme — Grünspan', 119],
  ])
  // Both ways out of the till: undoing the payment step takes the invoice's entry along, and
  // marking the expense as deleted takes the other.
  takeBack(paid)
  updateRecord(expenses, expense.id, { deleted: true })
  expect(book(id)).toEqual([])
})

it('gives no number twice when a deleted receipt comes back after the next entry', async () => {
  const { id: cashRegisterId } = addCashRegister({ name: 'Kasse', ...opening })
  await followDocuments()
  const paid = { amountEur: 8, occurredAt: '2026-04-01', paymentMethod: 'cash', cashRegisterId } as const
  // The clock is set by hand so that the receipt is an hour older than the entry that follows its
  // deletion.
  vi.setSystemTime('2026-04-01T08:00:00Z')
  const { id } = addRecord(expenses, { vendor: 'Bäcker', ...paid })
  const deletion = inOneStep(() => updateRecord(expenses, id, { deleted: true }))
  vi.setSystemTime('2026-04-01T09:00:00Z')
  const entry = { type: 'expense', amountGross: 5, entryDate: '2026-04-01', description: 'Parken' } as const
  addCashEntry(cashRegisterId, entry)
  // The receipt's entry returns to a book that has gone on without it. It is expected to hold 1,
  // with the parking fee at 2.
  takeBack(deletion)
  expect(book(cashRegisterId)).toEqual([
    [1, 'Barausgabe — Bäcker', 8],
    [2, 'Parken', 5],
  ])
})

it('takes cash out of the till that goes back to a customer', async () => {
  const { id: registerId } = addCashRegister({ name: 'Kasse', ...opening })
  await followDocuments()
  const invoice = addRecord(invoices, {
    status: 'sent',
    total: 119,
    lineItems: [{ id: 'l', quantity: 1, unitPrice: 100, taxRate: 19 }],
  })
  // The fees reach the till on top of the total: 119 + 5 = 124, and the cancellation has to pay
  // out the same 124.
  payInvoice(invoice.id, { paidAt: '2026-04-02', paymentMethod: 'cash', registerId, fees: 5 }, '')
  const paid = getRecord(invoices, invoice.id)
  if (!paid) throw new Error('no invoice')
  const [cancelled, cancellation] = asCancelled(paid, buildCancellation(paid, '2026-04-05'), 'RE-2')
  updateRecord(invoices, invoice.id, cancelled)
  addRecord(invoices, cancellation)
  addRecord(invoices, { id: 'credit', status: 'sent', isCreditNote: true, total: -30 })
  // 22:30 UTC is already 6 April in a zone two hours ahead. The entry is expected on that local
  // day, not on the day written in the timestamp.
  const settlement = { kind: 'refund', registerId, settledAt: '2026-04-05T22:30:00.000Z' } as const
  const settled = settleCredit('credit', settlement, '')
  // Each row starts with an ISO day, so sorting the texts puts them in order of time.
  const moved = () =>
    entriesOf(registerId)
      .map(({ entryDate, description, direction, amountGross }) =>
        [entryDate, description, direction, amountGross].join(' '),
      )
      .sort()
  const ofInvoice = ['2026-04-02 Bareinnahme in 124', '2026-04-05 Rückzahlung out 124']
  expect(moved()).toEqual([...ofInvoice, '2026-04-06 Rückzahlung out 30'])
  takeBack(settled)
  expect(moved()).toEqual(ofInvoice)
})

it('keeps the opening balance once there is an entry', async () => {
  const { id } = addCashRegister({ name: 'Kasse', ...opening })
  // Still accepted, as the till has no entry yet: 100 becomes 50.
  editCashRegister(id, { openingBalance: 50 })
  addCashEntry(id, { type: 'expense', amountGross: 50, entryDate: '2026-04-01', description: 'Parken' })
  // Only the opening balance is held back now. The new name in the same edit still goes through.
  editCashRegister(id, { openingBalance: 70, name: 'Portokasse' })
  expect(getRecord(cashRegisters, id)).toMatchObject({ name: 'Portokasse', openingBalance: 50 })
})

it('settles numbers that two devices gave, and a reversal stays as it is', async () => {
  const { id } = addCashRegister({ name: 'Kasse', ...opening })
  const input = { type: 'expense', amountGross: 5, entryDate: '2026-12-01', description: 'Parken' } as const
  const own = addCashEntry(id, input)
  if (!own) throw new Error('no entry')
  // The copy keeps the number of `own` but has an earlier creation time, so two entries claim
  // number 1.
  const other = { ...own, id: 'other', description: 'Kaffee', createdAt: '2026-01-01T00:00:00.000Z' }
  receivedRecords.commit([{ key: cashBookEntries.key, id: other.id, after: other }])
  // Reversed before the check, so that renumbering has to cope with a reversal too: Kaffee ends at
  // 1, Parken at 2 and its reversal at 3.
  reverseEntry(own.id, 'doppelt')
  await checkCashBook()
  expect(book(id)).toEqual([
    [1, 'Kaffee', 5],
    [2, 'Parken', 5],
    [3, 'Parken', 5],
  ])
})

it('takes back all of an entry that another device has corrected meanwhile', async () => {
  const { id } = addCashRegister({ name: 'Kasse', ...opening })
  const input = { type: 'expense', amountGross: 5, entryDate: toIsoDay(), description: 'Parken' } as const
  const own = addCashEntry(id, input)
  reverseEntry(own?.id ?? '', 'doppelt')
  // Built on the entry as it was before the reversal, since the other device knew nothing of that.
  // The check must raise the reversal from 5 to 7 as well, or the two would no longer cancel out.
  const after = { ...own, amountGross: 7, netAmount: 7 }
  receivedRecords.commit([{ key: cashBookEntries.key, id: own?.id ?? '', before: own, after }] as never)
  await checkCashBook()
  expect(book(id)).toEqual([
    [1, 'Parken', 7],
    [2, 'Parken', 7],
  ])
})

it('has one entry of what two devices book or take back apart from each other', () => {
  const { id: registerId } = addCashRegister({ name: 'Kasse', ...opening })
  const input = { type: 'expense', amountGross: 30, entryDate: '2026-04-01', description: 'Taxi' } as const
  const taxi = addCashEntry(registerId, input)
  // Plays one device: counts, books the difference, reverses the taxi, notes the ids and undoes
  // both steps, so that the next device starts from the same book.
  const workOn = (device: string) => {
    const count = saveCashCount(
      buildCashCount(
        { registerId, countDate: '2026-04-02', denominations: { 20: 3 } },
        { currentUid: 'local', computedTotal: 70, now: '2026-04-02T18:00:00.000Z', id: `count on ${device}` },
      ),
    )
    // Three notes of 20 make 60 against 100 - 30 = 70, so 10 is missing. The taxi's reversal comes
    // second, while the difference is worked out with the taxi still in the book.
    const steps = [bookDifference(count.id), reverseEntry(taxi?.id ?? '', 'doppelt')]
    const ids = entriesOf(registerId).map(({ id }) => id)
    for (const step of steps) takeBack(step)
    return ids
  }
  const here = workOn('laptop')
  expect(here).toHaveLength(3)
  // The count ids differ, yet the entry ids must not: they derive from till, day and difference,
  // and from the reversed entry's id.
  expect(workOn('phone')).toEqual(here)
})

it('books of a counted difference only what nobody has found since', () => {
  const { id: registerId } = addCashRegister({ name: 'Kasse', ...opening })
  const count = saveCashCount(
    buildCashCount(
      { registerId, countDate: '2026-04-02', denominations: { 20: 3 } },
      { currentUid: 'local', computedTotal: 100, now: '2026-04-02T18:00:00.000Z', id: 'count' },
    ),
  )
  // Entered after the count but dated before it. Of the 40 missing (100 - 60), it explains 30,
  // which leaves 10 to book.
  addCashEntry(registerId, { type: 'expense', amountGross: 30, entryDate: '2026-04-01', description: 'Taxi' })
  bookDifference(count.id)
  expect(book(registerId)).toEqual([
    [1, 'Taxi', 30],
    [2, 'Kassendifferenz (Fehlbetrag)', 10],
  ])
})

it('moves to today what came after the cash sheet of its day', () => {
  const { id } = addCashRegister({ name: 'Kasse', ...opening })
  const write = (description: string) =>
    addCashEntry(id, { type: 'expense', amountGross: 30, entryDate: '2026-04-01', description })
  const shown = write('Parken')
  const late = write('Taxi') // by a device that had no network while the sheet was made
  // Only the first entry was on the sheet, so only that one is locked. The other stays open to
  // edits although its day is now closed.
  closePeriod(id, [shown?.id ?? ''], '2026-04-30')
  // Reads till and entries anew at each call, as both change between the two expectations.
  const found = () => findLate(getRecord(cashRegisters, id) ?? {}, entriesOf(id))
  expect(found()).toMatchObject([{ id: late?.id }])
  enterToday([late?.id ?? ''])
  expect(found()).toEqual([])
  expect(getRecord(cashBookEntries, late?.id ?? '')?.entryDate).toBe(dayOf(nowIso()))
})
