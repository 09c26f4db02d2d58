/*
 * Runs the expense actions on real records instead of mocks and reads each outcome back from the
 * store. Every test starts from an empty state with its expenses loaded, since the actions look
 * records up by id at once. Actions that change a record return their changes, and `takeBack`
 * undoes just those. Two tests go on to merge versions of one expense as two devices would hold
 * them.
 */
import { beforeEach, expect, it, vi } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { createEmptyState } from '@/data/createEmptyState'
import { generateFacturXXml } from '@/data/pdf/zugferd/generateFacturXXml'
import { expenseCategories } from '@/data/records/expenseCategories'
import { type Expense, expenses } from '@/data/records/expenses'
import { recurringExpenses } from '@/data/records/recurringExpenses'
import { inMemoryStorage } from '../../../test/privateFileSystem'
import { sampleInvoices } from '../../../test/sampleInvoices'
import { addRecord, getRecord, getRecords, loadRecords, takeBack } from '../records'
import { replaceAppState } from '../state'
import {
  createExpense,
  deleteExpenses,
  editExpense,
  moveExpense,
  nextStepsOf,
  payBill,
  restoreCategories,
  saveExpenseSchedule,
  takeReceipts,
  withdrawPayment,
  writeDueExpenses,
} from '.'
import { prepareCategories } from './categories'

beforeEach(async () => {
  vi.stubGlobal('navigator', { language: 'en', storage: inMemoryStorage() })
  replaceAppState(createEmptyState())
  await loadRecords(expenses)
})

const read = (id: string) => getRecord(expenses, id)

it('makes a draft of each file, and says which were none', async () => {
  // Neither file carries a MIME type, and the second is named like a picture but holds markup, so
  // its name alone must not get it in.
  const files = [new File(['%PDF taxi'], 'taxi.pdf'), new File(['<html>'], 'page.jpg')]
  const [taxi, page] = await takeReceipts(files, { seed: { linkedProjectId: 'harbor' } })
  expect(page).toEqual({ name: 'page.jpg', failure: 'type' })
  const id = taxi && 'expenseId' in taxi ? taxi.expenseId : ''
  expect(read(id)).toMatchObject({
    status: 'draft',
    kind: 'receipt',
    linkedProjectId: 'harbor',
    attachmentUrl: `{OPFS}:receipts/${id}.pdf`,
  })
})

it.each([undefined, 'an earlier account'])(
  'lets people edit and close a receipt that belongs to %s',
  (uid) => {
    // Without a `uid` the signed-in person acts, with one `actorOn` acts as that account. Were the
    // current account used for both, the second receipt would count as somebody else's.
    const { id } = addRecord(expenses, { vendor: 'Hotel Polar', status: 'draft', ...(uid && { uid }) })
    editExpense(id, { description: 'Two nights' })
    // No project is linked, so there is no owner to ask and the step leads straight to `final`
    // instead of `submitted`.
    expect(nextStepsOf(read(id) as Expense).map(({ status }) => status)).toEqual(['final'])
    moveExpense(id, 'final')
    expect(read(id)).toMatchObject({ description: 'Two nights', status: 'final' })
  },
)

it('fills in what an e-invoice says, and takes it once', async () => {
  const xml = generateFacturXXml(sampleInvoices.discounts)
  // Builds a new `File` on each call, so the second one can't be recognised by object identity.
  const take = () => takeReceipts([new File([xml], 'invoice.xml', { type: 'text/xml' })])
  const [first] = await take()
  const id = first && 'expenseId' in first ? first.expenseId : ''
  expect(read(id)).toMatchObject({
    isVendorBill: true,
    autoSource: 'einvoice',
    attachmentMimeType: 'application/xml',
    amountEur: 5882.31,
  })
  expect(await take()).toMatchObject([{ name: 'invoice.xml', duplicateOf: id }])
})

it('takes the same file only once among several, unless somebody wants it again', async () => {
  // The first two files have the same content under different names, so the content has to give
  // the double away.
  const [taxi, again, hotel] = ['taxi', 'taxi', 'hotel'].map(
    (text, index) => new File([`%PDF ${text}`], `${index}.pdf`),
  ) as [File, File, File]
  const [first, double, other] = await takeReceipts([taxi, again, hotel])
  expect([first, other]).toMatchObject([{ expenseId: expect.any(String) }, { expenseId: expect.any(String) }])
  // The refused file comes back with the result, so that a caller can offer it again with
  // `takesDoubles`.
  expect(double).toMatchObject({ duplicateOf: (first as { expenseId: string }).expenseId, file: again })
  expect(await takeReceipts([again], { takesDoubles: true })).toMatchObject([
    { expenseId: expect.any(String) },
  ])
})

it('closes, opens and deletes an expense, each with a way back', () => {
  const { id } = createExpense({ vendor: 'Taxi', amountOriginal: 18.5, taxRate: 7 })
  const finalizing = moveExpense(id, 'final')
  // A closed expense refuses a new vendor but still takes a description, as the next edit shows.
  expect(() => editExpense(id, { vendor: 'Bus' })).toThrow('locked')
  editExpense(id, { description: 'to the harbor' })
  // Undoes only the closing: the description was written after it and has to survive.
  takeBack(finalizing)
  expect(read(id)).toMatchObject({ status: 'draft', description: 'to the harbor' })
  takeBack(deleteExpenses([id]))
  expect(read(id)?.deleted).toBeFalsy()
})

it('takes back the closing of a corrected bill that was paid before, also on other devices', () => {
  const { id } = createExpense({ isVendorBill: true, amountOriginal: 100, taxRate: 7 })
  moveExpense(id, 'final')
  payBill(id, { amount: 100, date: '2026-02-01' })
  // From `paid` this is a step back. `moveExpense` leaves the bill at `final` although 100 is
  // paid, or nobody could reach `draft` to mend it.
  moveExpense(id, 'final')
  moveExpense(id, 'draft')
  editExpense(id, { amountOriginal: 80 })
  // Coming from `draft`, the 100 paid before cover the new amount of 80, so the same change
  // carries the bill on to `paid`. Taking it back must undo both steps, yet keep the amount and
  // the payment.
  const closing = moveExpense(id, 'final')
  const common = read(id) as Expense
  expect(common.status).toBe('paid')
  takeBack(closing)
  const theirs = read(id) as Expense
  expect(theirs).toMatchObject({ status: 'draft', amountOriginal: 80, manualPayments: [{ amount: 100 }] })
  // Still has the closing and differs from the common version only in its description, so the
  // other device's return to `draft` has to win.
  const mine = { ...common, description: 'Sand bags' }
  expect(mergeVersions(expenses, { common, mine, theirs }).record).toMatchObject({ status: 'draft' })
})

it('leaves a bill closed that one device has paid while another one took back its closing', () => {
  const { id } = createExpense({ isVendorBill: true, amountOriginal: 100, taxRate: 7 })
  moveExpense(id, 'final')
  const common = read(id) as Expense
  payBill(id, { amount: 100, date: '2026-02-01' })
  const theirs = read(id) as Expense
  // Written by hand as the device that took its closing back, since the store already holds the
  // paid version. The payment outweighs that in the merge.
  const mine: Expense = { ...common, status: 'draft', statusEvents: [] }
  expect(mergeVersions(expenses, { common, mine, theirs }).record).toMatchObject({ status: 'paid' })
})

it('notes payments of a bill, and takes them back', () => {
  const { id } = createExpense({ isVendorBill: true, amountOriginal: 100 })
  payBill(id, { amount: 40, date: '2026-02-01' })
  // Only 60 of the 100 are still open, so 60 are noted instead of 90.
  payBill(id, { amount: 90, date: '2026-02-02' })
  expect(read(id)).toMatchObject({ status: 'paid', manualPayments: [{ amount: 40 }, { amount: 60 }] })
  for (const { id: payment } of read(id)?.manualPayments ?? []) withdrawPayment(id, payment)
  expect(read(id)).toMatchObject({ status: 'draft', manualPayments: [] })
  // One event for each change of status: `partially_paid` and `paid` on the way up,
  // `partially_paid` and `draft` on the way down. Withdrawing adds events and removes none.
  expect(read(id)?.statusEvents).toHaveLength(4)
})

// Each bill starts as `paid`, whatever its payments say, and is moved to `final`. With 40 of 100
// paid it lands on `partially_paid`; with all 100 it stays open at `final`; with nothing paid
// there is no payment to change `final`.
it.each([
  ['in part', 40, 'partially_paid'],
  ['in full, which somebody opens to mend it', 100, 'final'],
  ['not at all', 0, 'final'],
])('says what stands of a bill that is not paid yet, but was %s', (_, amount, status) => {
  const manualPayments = amount ? [{ id: 'p', amount, date: '2026-02-01' }] : []
  const bill = { isVendorBill: true, status: 'paid', amountEur: 100, manualPayments } as const
  const { id } = addRecord(expenses, bill)
  moveExpense(id, 'final')
  expect(read(id)?.status).toBe(status)
})

it('joins categories that two devices have made, and their expenses follow', async () => {
  restoreCategories()
  const [first] = getRecords(expenseCategories)
  // A copy under another id with later dates, so the earlier category is the one to stay.
  addRecord(expenseCategories, { ...first, id: 'other', createdAt: '2999', updatedAt: '2999' })
  const { id } = createExpense({ categoryId: 'other' })
  // Closed before the categories are joined, so the new category id has to reach an expense that
  // is no longer a draft.
  moveExpense(id, 'final')
  await prepareCategories()
  expect(getRecords(expenseCategories)).toHaveLength(34)
  expect(read(id)?.categoryId).toBe(first?.id)
})

it('writes each recurring expense once, also after it was deleted', async () => {
  saveExpenseSchedule(undefined, {
    amountOriginal: 50,
    currencyOriginal: 'EUR',
    taxRate: 19,
    vendor: 'Cloud',
    description: 'Storage',
    categoryId: 'software',
    cadence: 'monthly',
    startDate: '2026-01-01',
  })
  const [schedule] = getRecords(recurringExpenses)
  // Both ends count: one expense for January 1 and one for February 1.
  expect(await writeDueExpenses('2026-02-01')).toBe(2)
  const [draft = ''] = getRecords(recurringExpenses)[0]?.generatedExpenseIds ?? []
  deleteExpenses([draft])
  // Another device has not heard of it yet.
  replaceAppState({ ...createEmptyState(), recurringExpenses: schedule ? [schedule] : [] })
  await loadRecords(expenses)
  // The deleted expense arrives under the id it had before, while the schedule is back to its
  // state before any were written. Only the other date may be written now.
  addRecord(expenses, { id: draft, deleted: true })
  expect(await writeDueExpenses('2026-02-01')).toBe(1)
  expect(await writeDueExpenses('2026-02-01')).toBe(0)
})
