/*
 * Runs whole bank stories against in-memory storage: statement lines are compared with the ledger,
 * the new ones are imported, and links then tie them to invoices and expenses whose status and
 * paid amount are counted from them. Most tests go the same way: add documents and an account,
 * call `compareWithLedger`, pass its `fresh` lines to `importLines`, link or book, then read the
 * records again. Changes from another device are played by `receivedRecords.commit`, which needs
 * `settleReceived` after it before the sums are looked at. What an action returns goes to
 * `takeBack`, so undoing is tested on the same records.
 */
import { storageFactory } from 'opfs-mock'
import { beforeEach, expect, it, vi } from 'vitest'
import { actingUid } from '@/data/auth'
import { linksByLine, type StatementLine } from '@/data/banking'
import { outstandingOf } from '@/data/billing'
import { asCancelled, buildCancellation, openAmountOf } from '@/data/invoices'
import { bankAccounts } from '@/data/records/bankAccounts'
import { bankMatchRules } from '@/data/records/bankMatchRules'
import { type BankTransactionLink, bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { type Expense, expenses } from '@/data/records/expenses'
import { type Invoice, invoices } from '@/data/records/invoices'
import { createStorageService } from '@/data/storageService'
import { toIsoDay } from '@/shared/utils/dates'
import { addCompany, beginCompanies, chooseCompany, getCompanies } from '../companies'
import { deleteExpenses, editExpense, moveExpense, payBill } from '../expenses'
import { countEurosAnew, deleteImported, payInvoice } from '../invoices'
import {
  addRecord,
  getLoaded,
  getRecord,
  getRecords,
  receivedRecords,
  removeRecord,
  subscribeToChanges,
  takeBack,
  updateRecord,
} from '../records'
import { connectStorage } from '../state'
import {
  addBankAccount,
  bankRelay,
  bookBankFees,
  checkConnections,
  compareWithLedger,
  countContactInvoiceBankLinks,
  deleteLines,
  importLines,
  linkPayments,
  loadBankRecords,
  settleCorrected,
  settleReceived,
  suggestAgain,
  takeOpening,
  unlinkPayments,
} from '.'

// The stub has to stand before the storage service is created and connected, so that each test
// works on a new in-memory file system. Bank records are loaded here because the tests read them
// with `getLoaded`, without waiting. The function returned at the end is run by Vitest after each
// test.
beforeEach(async () => {
  vi.stubGlobal('navigator', { onLine: true, storage: await storageFactory() })
  for (const level of ['warn', 'info'] as const) vi.spyOn(console, level).mockReturnValue()
  const service = createStorageService()
  await connectStorage(service)
  await loadBankRecords()
  return () => service.dispose()
})

/**
 * Amounts are signed: money that comes in is positive, money that goes out negative. With no IBAN
 * and no id from the bank, lines made here differ only by day, amount, name and purpose, so two
 * equal calls give two payments that nothing in them tells apart.
 */
const line = (amount: number, counterparty: string, purposeText: string): StatementLine => ({
  bookingDate: '2026-04-02',
  valueDate: null,
  amount,
  currency: 'EUR',
  counterparty,
  purposeText,
  counterpartyIban: null,
  endToEndId: null,
  providerTxId: null,
})
/**
 * The two equal coffees are two payments, not one read twice: the first test expects five imported
 * lines. Anything that drops duplicates within a single file would make it four.
 */
const month = [
  line(1190, 'Kranich Film', 'RE-2026-010'),
  line(-3.5, 'Bäckerei', 'Karte'),
  line(-3.5, 'Bäckerei', 'Karte'),
  line(-100, 'Studio Süd', 'Miete April'),
  line(-4.9, 'Bank', 'Kontoführung'),
]
/**
 * Two documents that fit `month` to different degrees. The invoice has its number, its amount and
 * its customer in the first line, and the import links it by itself; the rent has only vendor and
 * amount in common with its line, and is merely suggested.
 */
const addDocuments = () => {
  addRecord(invoices, {
    id: 'invoice',
    invoiceNumber: 'RE-2026-010',
    status: 'sent',
    total: 1190,
    dueDate: '2026-04-01',
    customerSnapshot: { name: 'Kranich Film GmbH', contactId: 'kranich' },
  } satisfies Invoice)
  addRecord(expenses, {
    id: 'rent',
    status: 'final',
    vendor: 'Studio Süd',
    amountEur: 100,
    occurredAt: '2026-03-25',
  } satisfies Expense)
}
/**
 * Only `fresh` is imported, which is what makes a second call with the same month harmless: every
 * line is known by then and nothing is left to import.
 */
const importMonth = async (accountId: string) => {
  const target = { accountId, source: 'csv' as const }
  const { fresh } = await compareWithLedger(month, target)
  return importLines(fresh, { ...target, description: '' })
}
/**
 * Finds the first line with that purpose only. For the two coffees, both called "Karte", it gives
 * the status of the same line twice, so texts have to be unique where the difference matters.
 */
const statusOf = (text: string) =>
  getLoaded(bankTransactions).find(({ purposeText }) => purposeText === text)?.status

// One import does three things: it links the invoice, suggests the rent and lets the rule book the
// fee. `linked` is 1 although two lines end as matched, because the booked fee is not counted
// there. All of it is in the one `changes`, which is why a single `takeBack` is enough.
it('finds the documents of a statement, books fees by rule, and undoes all of it at once', async () => {
  addDocuments()
  addRecord(bankMatchRules, {
    id: 'fees',
    userId: '',
    name: 'Fees',
    priority: 1,
    enabled: true,
    hitCount: 0,
    lastHitAt: null,
    conditions: [{ field: 'purposeText', operator: 'contains', value: 'Kontoführung' }],
    action: { type: 'bankFee' },
    createdAt: '',
    updatedAt: '',
  })
  // The IBAN is given in lower case and with spaces, as people type it, and the account has to
  // take it like that.
  const { id } = addBankAccount({ displayName: 'Giro', iban: 'de89 3704 0044 0532 0130 00' })
  const { linked, suggested, imported, changes } = await importMonth(id)
  expect([imported, linked, suggested]).toEqual([5, 1, 1])
  expect(month.map(({ purposeText }) => statusOf(purposeText ?? ''))).toEqual([
    'matched',
    'unmatched',
    'unmatched',
    'suggested',
    'matched',
  ])
  expect(getRecord(invoices, 'invoice')).toMatchObject({
    status: 'paid',
    paidAmount: 1190,
    paidAt: '2026-04-02',
  })
  expect(getLoaded(expenses).find(({ autoSource }) => autoSource === 'bankFee')).toMatchObject({
    status: 'paid',
    amountEur: 4.9,
    paidAmount: 4.9,
  })
  expect(getRecords(bankMatchRules)[0]?.hitCount).toBe(1)
  // The same five lines again, including both coffees: each stored line accounts for one line of
  // the file, so none is left over.
  expect((await importMonth(id)).imported).toBe(0)
  takeBack(changes)
  expect([getLoaded(bankTransactions), getLoaded(bankTransactionLinks)]).toEqual([[], []])
  expect(getRecord(invoices, 'invoice')?.status).toBe('sent')
  // Undoing marks the booked expense as deleted and keeps the record, while lines and links are
  // gone altogether. Code that goes through loaded expenses therefore has to look at `deleted`.
  expect(getLoaded(expenses).find(({ autoSource }) => autoSource === 'bankFee')?.deleted).toBe(true)
})

it('takes payments once that two files for one account both have', async () => {
  const target = { accountId: addBankAccount({ displayName: 'Giro' }).id, source: 'csv' as const }
  const { fresh: earlier } = await compareWithLedger(month.slice(0, 4), target)
  const { fresh } = await compareWithLedger(month.slice(1), { ...target, earlier })
  expect(fresh.map(({ purposeText }) => purposeText)).toEqual(['Kontoführung'])
})

// An account's balance is its opening balance plus all its lines. Older lines would therefore
// change today's balance unless the opening balance moves against them, and with `keepsBalance` it
// has to do so in the same change that brings the lines.
it('keeps today’s balance at each moment of an import that reaches further back', async () => {
  const opening = { openingBalance: 1000, openingBalanceDate: '2026-04-02' }
  const { id: accountId } = addBankAccount({ displayName: 'Giro', ...opening })
  // Of the 300 lines, the 150 with an odd index lie before the opening day and the 150 with an
  // even one after it, alternating, so that old and new ones are mixed wherever the import divides
  // its work.
  const coffees = Array.from({ length: 300 }, (_, index) => ({
    ...line(-3.5, 'Bäckerei', `Karte ${index}`),
    bookingDate: index % 2 ? '2026-03-01' : '2026-04-03',
  }))
  // Whenever the page dies, the same file brings the rest.
  const balances = new Set<number>()
  // Runs after each change, not just at the end, since a state in between is what would remain if
  // the page were closed. The lines after the opening day may lower the balance, so their 3.50
  // each is added back; what is left has to be 1000 every time.
  const stop = subscribeToChanges(() => {
    const { openingBalance = 0 } = getRecord(bankAccounts, accountId) ?? {}
    const newer = getLoaded(bankTransactions).filter(({ bookingDate }) => bookingDate > '2026-04-02')
    const all = getLoaded(bankTransactions).reduce((sum, { amount }) => sum + amount, openingBalance)
    balances.add(all + newer.length * 3.5)
  })
  const target = { accountId, source: 'csv' as const }
  const { fresh } = await compareWithLedger(coffees, target)
  const { changes } = await importLines(fresh, { ...target, description: '', keepsBalance: true })
  stop()
  // A set with a single value proves that no notification saw older lines without their share of
  // the opening balance, or the other way round.
  expect([...balances]).toEqual([1000])
  // 150 older coffees at 3.50 make 525, so the opening balance rises from 1000 to 1525 and its
  // date goes back to the oldest line. The newer 150 leave it alone.
  expect(getRecord(bankAccounts, accountId)).toMatchObject({
    openingBalance: 1525,
    openingBalanceDate: '2026-03-01',
  })
  takeBack(changes)
  expect(getRecord(bankAccounts, accountId)).toMatchObject(opening)
})

// The statement says 81 at the start of April, but the account already has a line of -19 from 31
// March. The opening balance has to stand before that line: 81 + 19 = 100, dated 31 March. Taking
// 81 as it is would count the 19 twice.
it('takes the opening balance of a statement for an account that has none, without what was paid before', async () => {
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const target = { accountId, source: 'csv' as const, description: '' }
  const lines = [{ ...line(-19, 'Bäckerei', 'March'), bookingDate: '2026-03-31' }, ...month]
  const imported = await importLines((await compareWithLedger(lines, target)).fresh, target)
  const april = { opening: 81, from: '2026-04-01', currency: 'EUR' }
  // An opening balance in another currency than the account's is refused. The empty list means
  // that nothing was changed, so there is nothing to take back either.
  expect(takeOpening(accountId, { ...april, currency: 'CHF' }, '')).toEqual([])
  const changes = takeOpening(accountId, april, '')
  const opening = { openingBalance: 100, openingBalanceDate: '2026-03-31' }
  expect(getRecord(bankAccounts, accountId)).toMatchObject(opening)
  // Once the account has an opening balance, a further statement does not replace it; the 5 is
  // ignored. Taking back the first one returns the account to 0.
  expect(takeOpening(accountId, { ...april, opening: 5 }, '')).toEqual([])
  takeBack(changes)
  expect(getRecord(bankAccounts, accountId)?.openingBalance).toBe(0)
  takeBack(imported.changes)
})

// Both rows have to end alike: an account that starts with 5000, and one that has 0 until
// `takeOpening` brings the 5000 after January was imported. Three rents of 100 before April make
// 5000 + 3 × 100 = 5300.
it.each([
  ['a new account', 5000],
  ['an account that had none', 0],
])('keeps the balance of %s while older months come one by one, the oldest first', async (_, known) => {
  const april = { opening: 5000, from: '2026-04-01', currency: 'EUR' }
  const { id: accountId } = addBankAccount({
    displayName: 'Giro',
    openingBalance: known,
    openingBalanceDate: april.from,
  })
  const importMonth = async (month: string) => {
    const target = { accountId, source: 'csv' as const, description: '', keepsBalance: true }
    const lines = [{ ...line(-100, 'Studio Süd', `Miete ${month}`), bookingDate: `${month}-05` }]
    return importLines((await compareWithLedger(lines, target)).fresh, target)
  }
  const imported = [await importMonth('2026-01')]
  takeOpening(accountId, april, '')
  // February and March lie after the opening date, which January has already moved to 5 January,
  // but still before the day for which the 5000 is known. Comparing them with the opening date
  // alone would leave the opening balance at 5100 and lower today's balance by 200.
  for (const month of ['2026-02', '2026-03']) imported.push(await importMonth(month))
  const { openingBalance, openingBalanceDate } = getRecord(bankAccounts, accountId) ?? {}
  expect([openingBalance, openingBalanceDate]).toEqual([5300, '2026-01-05'])
  for (const { changes } of imported) takeBack(changes)
})

// Here `balanceKnownOn` is older than the opening date, since the balance was set again without
// it. The line of 5 May lies between the two. Going by April it would count as newer and change
// the balance; going by June it is older, so the opening balance rises from 1000 to 1100.
it('keeps the balance that somebody has set anew with an earlier version', async () => {
  const { id: accountId } = addBankAccount({
    displayName: 'Giro',
    openingBalance: 1000,
    openingBalanceDate: '2026-06-01',
    balanceKnownOn: '2026-04-01',
  })
  const target = { accountId, source: 'csv' as const, description: '', keepsBalance: true }
  const lines = [{ ...line(-100, 'Studio Süd', 'Miete'), bookingDate: '2026-05-05' }]
  const { changes } = await importLines((await compareWithLedger(lines, target)).fresh, target)
  expect(getRecord(bankAccounts, accountId)?.openingBalance).toBe(1100)
  takeBack(changes)
})

// The paid amount is the sum over all links of the document, whichever device made them: 500 + 690
// = 1190. Removing one leaves 690, so the other device's payment must not be lost with it.
it('settles one document with several payments, also where another device has linked one', async () => {
  addDocuments()
  const { id } = addBankAccount({ displayName: 'Giro' })
  const halves = [line(500, 'K', 'a'), line(690, 'K', 'b')]
  const target = { accountId: id, source: 'csv' as const }
  await importLines((await compareWithLedger(halves, target)).fresh, { ...target, description: '' })
  // The order of loaded lines is not relied on. Sorting by amount makes `one` the 500 and `other`
  // the 690.
  const [one, other] = getLoaded(bankTransactions).toSorted((a, b) => a.amount - b.amount)
  const link = (transactionId = '', allocatedAmount = 0) => ({
    transactionId,
    allocatedAmount,
    entityType: 'invoice' as const,
    entityId: 'invoice',
  })
  linkPayments([link(one?.id, 500)])
  expect(getRecord(invoices, 'invoice')).toMatchObject({ status: 'partially_paid', paidAmount: 500 })
  const [mine] = getLoaded(bankTransactionLinks) as [BankTransactionLink]
  const theirs = { ...mine, id: 'theirs', transactionId: other?.id ?? '', allocatedAmount: 690 }
  // The commit only stores the link, as a sync would. The invoice and the second line get their
  // new status from `settleReceived`, which has to follow it.
  receivedRecords.commit([{ key: bankTransactionLinks.key, id: 'theirs', after: theirs }])
  await settleReceived([theirs])
  expect(getRecord(invoices, 'invoice')).toMatchObject({ status: 'paid', paidAmount: 1190 })
  expect([statusOf('a'), statusOf('b')]).toEqual(['matched', 'matched'])
  expect(await countContactInvoiceBankLinks('kranich')).toBe(2)
  unlinkPayments([mine], '')
  expect(getRecord(invoices, 'invoice')).toMatchObject({ status: 'partially_paid', paidAmount: 690 })
  expect([statusOf('a'), statusOf('b')]).toEqual(['unmatched', 'matched'])
})

// An undo must not simply put back the invoice as it was before the link. The 790 entered by hand
// came later and is still true: 1190 - 400 was the rest at that time. After the link is gone, the
// invoice is paid in part with those 790.
it('keeps the rest that somebody has noted once the payment before it is taken back', async () => {
  addRecord(invoices, { id: 'settled', status: 'sent', total: 1190, statusHistory: [] })
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const target = { accountId, source: 'csv' as const, description: '' }
  await importLines((await compareWithLedger([line(400, 'K', 'first part')], target)).fresh, target)
  const payment = getLoaded(bankTransactions).find(({ purposeText }) => purposeText === 'first part')
  const toSettled = { entityType: 'invoice', entityId: 'settled', allocatedAmount: 400 } as const
  const linked = linkPayments([{ transactionId: payment?.id ?? '', ...toSettled }])
  payInvoice('settled', { paidAt: '2026-04-09', paymentMethod: 'bank_transfer' }, '')
  takeBack(linked)
  expect(getRecord(invoices, 'settled')).toMatchObject({
    status: 'partially_paid',
    paidAmount: 790,
    manualPayments: [{ amount: 790, paidAt: '2026-04-09' }],
  })
})

// Both links claim all 1190 of one payment. The money is given out in the order of `linkedAt`, so
// the earlier link gets everything and the later one nothing. Both links stay, which lets the
// second invoice be paid again as soon as the first link is removed.
it('pays what was linked first, and opens the other, where two devices have linked the whole payment', async () => {
  for (const id of ['first', 'second']) addRecord(invoices, { id, status: 'sent', total: 1190 })
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const target = { accountId, source: 'csv' as const, description: '' }
  await importLines((await compareWithLedger([line(1190, 'K', 'both')], target)).fresh, target)
  const payment = getLoaded(bankTransactions).find(({ purposeText }) => purposeText === 'both')
  const toSecond = { entityType: 'invoice', entityId: 'second', allocatedAmount: 1190 } as const
  linkPayments([{ transactionId: payment?.id ?? '', ...toSecond }])
  const paid = { status: 'paid', paidAmount: 1190 }
  const open = { status: 'sent', paidAmount: 0 }
  expect(getRecord(invoices, 'second')).toMatchObject(paid)

  const mine = getLoaded(bankTransactionLinks).find(({ entityId }) => entityId === 'second')
  // The spread order matters: `earlier` overrides the invoice and the time of the copied link,
  // while line and amount stay the same.
  const earlier = { entityId: 'first', linkedAt: '2026-04-03T08:00:00.000Z' }
  const theirs = { ...(mine as BankTransactionLink), ...earlier, id: 'of another device' }
  receivedRecords.commit([{ key: bankTransactionLinks.key, id: theirs.id, after: theirs }])
  await settleReceived([theirs])
  expect(getRecord(invoices, 'first')).toMatchObject(paid)
  expect(getRecord(invoices, 'second')).toMatchObject(open)
  // With 2380 linked to a payment of 1190 the line counts as unmatched, so that the conflict stays
  // visible until one of the two links goes.
  expect(statusOf('both')).toBe('unmatched')
  const linked = linksByLine(getLoaded(bankTransactionLinks)).get(theirs.transactionId)
  expect(linked?.map(({ entityId }) => entityId)).toEqual(['first', 'second'])
  unlinkPayments([theirs])
  expect(getRecord(invoices, 'first')).toMatchObject(open)
  expect(getRecord(invoices, 'second')).toMatchObject(paid)
  expect(statusOf('both')).toBe('matched')
})

// The 400 has no link and no row behind it, only the sum on the invoice. A count from links alone
// would find 600 and lose it. It is therefore written down as a payment of its own, dated with the
// invoice and marked `isTakenOver`, and 400 + 600 gives 1000.
it('adds a payment to what an invoice had been paid of in another program', async () => {
  const earlier = {
    total: 1000,
    paidAmount: 400,
    invoiceDate: '2026-01-07',
    importedFrom: 'sevdesk',
  } as const
  addRecord(invoices, { id: 'imported', status: 'partially_paid', ...earlier })
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const target = { accountId, source: 'csv' as const, description: '' }
  await importLines((await compareWithLedger([line(600, 'K', 'the rest')], target)).fresh, target)
  const payment = getLoaded(bankTransactions).find(({ purposeText }) => purposeText === 'the rest')
  const toImported = { entityType: 'invoice', entityId: 'imported', allocatedAmount: 600 } as const
  linkPayments([{ transactionId: payment?.id ?? '', ...toImported }])
  const part = { amount: 400, paidAt: '2026-01-07', isTakenOver: true }
  expect(getRecord(invoices, 'imported')).toMatchObject({
    status: 'paid',
    paidAmount: 1000,
    manualPayments: [part],
  })
  // The row taken over outlives the link, so the invoice falls back to its 400 and not to 0.
  unlinkPayments(getLoaded(bankTransactionLinks).filter(({ entityId }) => entityId === 'imported'))
  expect(getRecord(invoices, 'imported')).toMatchObject({ status: 'partially_paid', paidAmount: 400 })
})

// `deleteLines` refuses both lines and returns no changes. The first still has a link, even though
// 200 of its 500 are free; the second has lost its link, but a fee was booked from it.
it('deletes no payment on which a document rests, and counts none that another device has deleted', async () => {
  addDocuments()
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const target = { accountId, source: 'csv' as const, description: '' }
  const found = await compareWithLedger([line(500, 'K', 'part'), line(-4.9, 'Bank', 'fee')], target)
  await importLines(found.fresh, target)
  const lineOf = (text: string) =>
    getLoaded(bankTransactions).find(({ purposeText }) => purposeText === text) as BankTransaction
  const fee = lineOf('fee')
  const part = lineOf('part')
  bookBankFees([fee])
  unlinkPayments(getLoaded(bankTransactionLinks), '')
  linkPayments([{ transactionId: part.id, entityType: 'invoice', entityId: 'invoice', allocatedAmount: 300 }])
  expect(statusOf('part')).toBe('unmatched')
  expect(deleteLines([fee, part], '')).toEqual([])

  // A change with `before` and no `after` is a deletion. Another device is not held back by the
  // refusal above, so the link may outlive its line; counting again must then give nothing for it,
  // and the invoice is open with 0 paid.
  receivedRecords.commit([{ key: bankTransactions.key, id: part.id, before: part }])
  await settleReceived([], new Set([part.id]))
  expect(getRecord(invoices, 'invoice')).toMatchObject({ status: 'sent', paidAmount: 0 })
})

// A correction comes in steps, and the link may shrink only at the last one. While the receipt is
// a draft its 100 stay linked, although it now costs 80. Closing it makes it paid again, and
// `settleCorrected` then lowers the link to 80, leaving 20 of the payment free and its line
// unmatched.
it('leaves a receipt paid when it was corrected, and gives back what it no longer needs', async () => {
  addDocuments()
  updateRecord(expenses, 'rent', { uid: actingUid(), kind: 'manual' })
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const target = { accountId, source: 'csv' as const, description: '' }
  await importLines((await compareWithLedger([line(-100, 'S', 'rent')], target)).fresh, target)
  const payment = getLoaded(bankTransactions).find(({ purposeText }) => purposeText === 'rent')
  linkPayments([
    { transactionId: payment?.id ?? '', entityType: 'expense', entityId: 'rent', allocatedAmount: 100 },
  ])
  moveExpense('rent', 'final')
  moveExpense('rent', 'draft')
  editExpense('rent', { amountOriginal: 80, taxRate: 0 })
  // Counting again in the middle of a correction must neither close the draft nor touch its
  // payment.
  await settleReceived([], new Set(['rent']))
  expect(getRecord(expenses, 'rent')).toMatchObject({ status: 'draft', paidAmount: 100 })
  const closing = moveExpense('rent', 'final')
  expect(getRecord(expenses, 'rent')?.status).toBe('paid')
  settleCorrected('rent')
  expect(getRecord(expenses, 'rent')).toMatchObject({ status: 'paid', paidAmount: 80 })
  const link = getLoaded(bankTransactionLinks).find(({ entityId }) => entityId === 'rent')
  expect([link?.allocatedAmount, statusOf('rent')]).toEqual([80, 'unmatched'])
  // Taking back the closing step reopens the draft only. The link has been lowered to 80 since,
  // and the paid amount follows the link, not the 100 from before.
  takeBack(closing)
  expect(getRecord(expenses, 'rent')).toMatchObject({ status: 'draft', paidAmount: 80 })
})

// The stored sum of 690 belongs to one device and is wrong after the merge, so the rows are added
// up instead: 690 + 500 = 1190. The day of payment is the latest of the rows, not that of the last
// row in the list.
it('adds up parts that two devices have entered by hand', async () => {
  addDocuments()
  const part = (id: string, amount: number, paidAt: string) => ({ id, amount, paidAt, paymentMethod: 'cash' })
  const manualPayments = [part('theirs', 690, '2026-04-09'), part('mine', 500, '2026-04-02')]
  // The merge keeps both rows, and the sum of one device.
  updateRecord(invoices, 'invoice', { status: 'partially_paid', paidAmount: 690, manualPayments })
  // The link names no line here; it serves only to say which invoice is to be counted again.
  await settleReceived([{ transactionId: '', entityType: 'invoice', entityId: 'invoice' }])
  expect(getRecord(invoices, 'invoice')).toMatchObject({
    status: 'paid',
    paidAmount: 1190,
    paidAt: '2026-04-09',
  })
})

// The 800 entered by hand and the 800 from the bank are the same money. Added up they would give
// 1600 and close the invoice; the bank line has to take the place of the row, leaving 390 open for
// the next payment.
it('counts a part once that was noted by hand before the bank showed it', async () => {
  const part = { id: 'heard', amount: 800, paidAt: '2026-04-01', paymentMethod: 'bank_transfer' }
  addRecord(invoices, {
    id: 'parts',
    invoiceNumber: 'RE-2026-020',
    total: 1190,
    dueDate: '2026-04-01',
    status: 'partially_paid',
    paidAmount: 800,
    manualPayments: [part],
    customerSnapshot: { name: 'Halligkind' },
  } satisfies Invoice)
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const target = { accountId, source: 'csv' } as const
  // Each call is an import of its own with a single line. The invoice number in the purpose lets
  // the import link it without help.
  const receive = async (amount: number) => {
    const { fresh } = await compareWithLedger([line(amount, 'Halligkind', 'RE-2026-020')], target)
    await importLines(fresh, { ...target, description: '' })
    return getRecord(invoices, 'parts')
  }
  expect(await receive(800)).toMatchObject({ status: 'partially_paid', paidAmount: 800 })
  expect(await receive(390)).toMatchObject({ status: 'paid', paidAmount: 1190 })
})

// On a bill, `paidAmount` holds what is linked from the bank, and parts noted by hand stand beside
// it. What is still owed has to be read with `outstandingOf`, which takes both into account.
it('counts a part of a bill once that was noted by hand before the bank showed it', async () => {
  addRecord(expenses, {
    id: 'bill',
    status: 'final',
    isVendorBill: true,
    vendor: 'Halligkind',
    receiptNumber: 'HK-77',
    amountEur: 1190,
    occurredAt: '2026-03-25',
  } satisfies Expense)
  payBill('bill', { amount: 800, date: '2026-04-01' })
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const target = { accountId, source: 'csv' } as const
  const receive = async (amount: number) => {
    const { fresh } = await compareWithLedger([line(amount, 'Halligkind', 'HK-77')], target)
    await importLines(fresh, { ...target, description: '' })
    const bill = getRecord(expenses, 'bill') as Expense
    return [bill.status, bill.paidAmount, outstandingOf(bill)]
  }
  expect(await receive(-800)).toEqual(['partially_paid', 800, 390])
  unlinkPayments(getLoaded(bankTransactionLinks), '')
  // With the link gone, the part noted by hand counts again, so 1190 - 800 = 390 is still owed.
  expect(outstandingOf(getRecord(expenses, 'bill') as Expense)).toBe(390)
  // The bill is paid with a `paidAmount` of only 390, because the other 800 is known by hand
  // alone. Comparing `paidAmount` with the total would call it open.
  expect(await receive(-390)).toEqual(['paid', 390, 0])
})

// 1166.20 paid and 23.80 of discount make up the 1190. The bill is paid before the bank shows
// anything, with a `paidAmount` of 0, and it stays so when the bank line is linked and unlinked:
// the discount has to survive both.
it('keeps a bill paid whose Skonto was noted by hand, when the bank shows its payment and when that link is gone', async () => {
  addRecord(expenses, {
    id: 'early',
    status: 'final',
    isVendorBill: true,
    vendor: 'Halligkind',
    receiptNumber: 'HK-78',
    amountEur: 1190,
    occurredAt: '2026-03-25',
  } satisfies Expense)
  payBill('early', { amount: 1166.2, discount: 23.8, date: '2026-04-01' })
  const read = () => {
    const bill = getRecord(expenses, 'early') as Expense
    return [bill.status, bill.paidAmount ?? 0, outstandingOf(bill)]
  }
  expect(read()).toEqual(['paid', 0, 0])
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const target = { accountId, source: 'csv' } as const
  const { fresh } = await compareWithLedger([line(-1166.2, 'Halligkind', 'HK-78')], target)
  await importLines(fresh, { ...target, description: '' })
  const links = getLoaded(bankTransactionLinks).filter(({ entityId }) => entityId === 'early')
  expect(read()).toEqual(['paid', 1166.2, 0])
  unlinkPayments(links, '')
  expect(read()).toEqual(['paid', 0, 0])
})

// The id follows from what is entered, so two devices that add the same account arrive at the same
// record. Only where that id is taken does a second account get another one. Once both are
// removed, the first id comes out again.
it('makes one account of two devices that add it, and another when somebody wants a second', () => {
  const fields = { displayName: 'Giro', iban: 'DE02100500000054540402' }
  const first = addBankAccount(fields)
  expect(addBankAccount(fields).id).not.toBe(first.id)
  for (const { id, iban } of getRecords(bankAccounts)) {
    if (iban === fields.iban) removeRecord(bankAccounts, id)
  }
  expect(addBankAccount(fields).id).toBe(first.id)
})

// At import there is nothing to match. When the invoice appears later, `suggestAgain` goes through
// the open lines. It only suggests, even where number, amount and customer all fit, whereas an
// import links such a line at once.
it('offers documents that were written after their payments', async () => {
  const { id: accountId } = addBankAccount({ displayName: 'Giro' })
  const target = { accountId, source: 'csv' } as const
  const bookingDate = toIsoDay()
  const late = { ...line(777.77, 'Nordlicht', 'RE-2026-077'), bookingDate }
  const { fresh } = await compareWithLedger([late], target)
  await importLines(fresh, { ...target, description: '' })
  const status = () => getLoaded(bankTransactions).find(({ amount }) => amount === 777.77)?.status
  expect(status()).toBe('unmatched')
  addRecord(invoices, {
    id: 'late',
    invoiceNumber: 'RE-2026-077',
    status: 'sent',
    total: 777.77,
    dueDate: bookingDate,
    customerSnapshot: { name: 'Nordlicht' },
  } satisfies Invoice)
  await suggestAgain(new AbortController().signal)
  expect(status()).toBe('suggested')
})

// The line fits the invoice in every way but belongs to an account of another company. Neither the
// import there nor a later search from the default company may bring the two together.
it('settles nothing in the books of another company', async () => {
  addDocuments()
  await beginCompanies()
  addCompany({ name: 'Nord Verleih', numbering: {} })
  await importMonth(addBankAccount({ displayName: 'Nord' }).id)
  expect([statusOf('RE-2026-010'), getRecord(invoices, 'invoice')?.status]).toEqual(['unmatched', 'sent'])
  chooseCompany(getCompanies().defaultCompanyId)
  await suggestAgain(new AbortController().signal)
  expect(statusOf('RE-2026-010')).toBe('unmatched')
})

/** An invoice of 1190 with the bank lines that concern it. */
async function bill(given: string | Invoice, ...amounts: readonly number[]) {
  // A plain string becomes id and number of the invoice. A given invoice may override the
  // defaults, as `more` is spread last: `{ id: 'dollars', currency: 'USD' }` stays at 1190 and
  // sent, but in dollars.
  const { id, ...more } = typeof given === 'string' ? { id: given } : given
  addRecord(invoices, { id, invoiceNumber: id, status: 'sent', total: 1190, ...more } satisfies Invoice)
  // Each call has its own account, which is how its lines are told from those of other calls
  // further down. Name and purpose stay empty, so they point to no document and the tests do the
  // linking themselves.
  const target = { accountId: addBankAccount({ displayName: id }).id, source: 'csv' as const }
  const statement = amounts.map((amount) => line(amount, '', ''))
  await importLines((await compareWithLedger(statement, target)).fresh, { ...target, description: '' })
  // Puts the lines back in the order of `amounts`, so that `link(0, …)` means the first amount
  // given. That works by looking up the amount, so the amounts of one call have to differ.
  const lines = getLoaded(bankTransactions)
    .filter(({ accountId }) => accountId === target.accountId)
    .sort((one, other) => amounts.indexOf(one.amount) - amounts.indexOf(other.amount))
  // The allocated amount is given without a sign, also for money that goes out; the direction
  // comes from the line. `now` reads the invoice anew, because an invoice read before a link does
  // not show what the link has changed.
  const link = (place: number, allocatedAmount: number) =>
    linkPayments([
      {
        transactionId: lines[place]?.id ?? '',
        allocatedAmount,
        entityType: 'invoice',
        entityId: id,
      },
    ])
  return { lines, link, now: () => getRecord(invoices, id) as Invoice }
}

// Refunds are linked to the cancelled invoice and lower what was paid: 1190 - 500 = 690. By that
// sum alone it would be paid in part, but a cancellation outranks the sum, also when another
// device sends the record with the old status.
it('keeps an invoice cancelled while what was paid of it goes back in parts', async () => {
  const { lines, link, now } = await bill('taken back', 1190, -500)
  link(0, 1190)
  updateRecord(invoices, 'taken back', asCancelled(now(), buildCancellation(now(), '2026-04-05'), '')[0])
  await settleReceived([], new Set(lines.map(({ id }) => id)))
  expect(now().status).toBe('cancelled')
  link(1, 500)
  expect(now()).toMatchObject({ status: 'cancelled', paidAmount: 690 })
  // As it comes from a device that has linked a part before it heard of the cancellation.
  const before = now()
  receivedRecords.commit([
    { key: invoices.key, id: before.id, before, after: { ...before, status: 'partially_paid' } },
  ])
  await settleReceived([], new Set(['taken back']))
  expect(now().status).toBe('cancelled')
})

// Two links may join the same line and the same invoice. They add up to 300 + 890 = 1190; if the
// second replaced the first, only 890 would count.
it('adds the rest of a payment to what its invoice has of it already', async () => {
  const { link, now } = await bill('in two steps', 1190)
  link(0, 300)
  link(0, 890)
  expect(now()).toMatchObject({ status: 'paid', paidAmount: 1190 })
})

// Of the 1285.80 only 1190 is linked to the invoice, and 95.80 is too much. The refund is set
// against that surplus first, so the invoice stays paid and both lines are matched.
it('leaves an invoice paid whose customer gets back what they had paid too much', async () => {
  const { lines, link, now } = await bill('paid too much', 1285.8, -95.8)
  link(0, 1190)
  link(1, 95.8)
  expect(now()).toMatchObject({ status: 'paid', paidAmount: 1190 })
  expect(lines.map(({ id }) => getRecord(bankTransactions, id)?.status)).toEqual(['matched', 'matched'])
  // What goes back of the price itself is open again.
  const part = await bill('taken back in part', 1190, -100)
  part.link(0, 1190)
  part.link(1, 100)
  // Without a surplus the refund comes out of the price: 1190 - 100 = 1090, and 100 is open again.
  expect(part.now()).toMatchObject({ status: 'partially_paid', paidAmount: 1090 })
})

// The customer pays the full 1190 and gets 238 back on a credit note. Whichever of the two is
// linked first, the invoice has to end with 1190 paid, and the note must not reduce it.
it.each(['before', 'after'])(
  'counts a payment that knew nothing of a credit note in full, %s that was paid out',
  async (order) => {
    const { lines, link, now } = await bill(`credited ${order}`, 1190, -238)
    const note = {
      id: `note ${order}`,
      isCreditNote: true,
      creditsInvoiceId: now().id,
      status: 'sent',
      total: -238,
    } satisfies Invoice
    addRecord(invoices, note)
    const payOut = () =>
      linkPayments([
        {
          transactionId: lines[1]?.id ?? '',
          entityType: 'invoice',
          entityId: note.id,
          allocatedAmount: 238,
        },
      ])
    if (order === 'after') payOut()
    // The amount is asked for at the moment of linking, with all invoices at hand, since the
    // credit note among them bears on what is open.
    link(0, openAmountOf(now(), getLoaded(invoices)))
    if (order === 'before') payOut()
    expect(now()).toMatchObject({ status: 'paid', paidAmount: 1190 })
    // The allocation is entered as 238, but the note's total is negative, and so is what counts as
    // paid of it.
    expect(getRecord(invoices, note.id)).toMatchObject({ status: 'paid', paidAmount: -238 })
  },
)

it('settles an invoice in another currency with euros, whatever its rate has done meanwhile', async () => {
  const { lines, link, now } = await bill({ id: 'dollars', currency: 'USD' }, 1088.12, 1120, 500)
  // Each link is taken back before the next line is tried, so each result is that of one payment
  // alone on an open invoice.
  const states = (fxRate: number | null) => {
    updateRecord(invoices, 'dollars', { fxRate })
    return lines.map(({ amount }, place) => {
      const changes = link(place, amount)
      const { status, paidAmount } = now()
      takeBack(changes)
      return [status, paidAmount]
    })
  }
  expect(states(0.92)).toEqual([
    ['paid', 1190],
    ['paid', 1190],
    ['partially_paid', 543.48],
  ])
  // Without a rate euros cannot be turned into dollars. The link exists, but the invoice stays as
  // it was and no paid amount is written.
  expect(states(null)).toEqual(lines.map(() => ['sent', undefined]))

  // Linked while the rate is still unknown. Once it is entered, counting again must settle the
  // invoice from the existing link.
  link(0, 1088.12)
  updateRecord(invoices, 'dollars', { fxRate: 0.92 })
  await settleReceived([], new Set(['dollars']))
  expect(now().status).toBe('paid')

  // As older versions counted them.
  updateRecord(invoices, 'dollars', { status: 'partially_paid', paidAmount: 1088.12 })
  // The sum to be replaced holds the euros as if they were dollars: 1088.12 of 1190.
  // `countEurosAnew` counts it from the link at 0.92 and closes the invoice.
  await countEurosAnew()
  expect(now()).toMatchObject({ status: 'paid', paidAmount: 1190 })
})

// A rate has to come from the document itself. The rate of 0.9 on the dollar invoice says nothing
// about francs, and documents in euros have none. Only the expense in francs states both sums,
// 1000 francs for 1050 euros, so it is paid with 1050.
it.each([
  ['an invoice in euros', 'invoice', { total: 1000 }, ['sent', undefined]],
  ['an invoice in dollars', 'invoice', { total: 1000, currency: 'USD', fxRate: 0.9 }, ['sent', undefined]],
  ['an expense in euros', 'expense', { amountOriginal: 1000, amountEur: 1000 }, ['final', undefined]],
  [
    'an expense in francs',
    'expense',
    { currencyOriginal: 'CHF', amountOriginal: 1000, amountEur: 1050 },
    ['paid', 1050],
  ],
] as const)('counts francs for %s only by a known rate', async (name, entityType, fields, expected) => {
  const isInvoice = entityType === 'invoice'
  // Used here for its bank line alone; the document under test is added separately below. An
  // expense needs money that goes out, hence the minus.
  const { lines } = await bill(name, isInvoice ? 1000 : -1000)
  const transactionId = lines[0]?.id ?? ''
  updateRecord(bankTransactions, transactionId, { currency: 'CHF' })
  const { id: entityId } = isInvoice
    ? addRecord(invoices, { status: 'sent', ...fields })
    : addRecord(expenses, { status: 'final', ...fields })
  linkPayments([{ transactionId, entityType, entityId, allocatedAmount: 1000 }])
  const { status, paidAmount } =
    (isInvoice ? getRecord(invoices, entityId) : getRecord(expenses, entityId)) ?? {}
  expect([status, paidAmount]).toEqual(expected)
})

// The 10 francs stay linked but cannot be counted, as no rate is known. They must not keep the
// euros from counting either: 1190 closes the invoice, and without that link it is back at 0.
it('settles an invoice with euros, whatever came in francs before', async () => {
  const { lines, link, now } = await bill('in both', 10, 1190)
  updateRecord(bankTransactions, lines[0]?.id ?? '', { currency: 'CHF' })
  link(0, 10)
  expect(now().status).toBe('sent')
  link(1, 1190)
  expect(now()).toMatchObject({ status: 'paid', paidAmount: 1190 })
  unlinkPayments(getLoaded(bankTransactionLinks).filter((each) => each.transactionId === lines[1]?.id))
  expect(now()).toMatchObject({ status: 'sent', paidAmount: 0 })
})

// Turned into euros one by one at 1.0301, the parts give 29.87 + 30.90 + 42.23 = 103.00, a cent
// short of 103.01. The parts have to be added in francs first: 29 + 30 + 41 = 100 is the whole
// sum, and so the whole 103.01.
it('settles an expense that was paid in parts of its own currency, to the cent', async () => {
  const { lines } = await bill('in parts', -29, -30, -41)
  const sum = { currencyOriginal: 'CHF', amountOriginal: 100, amountEur: 103.01 }
  const { id: entityId } = addRecord(expenses, { status: 'final', ...sum })
  for (const { id: transactionId, amount } of lines) {
    updateRecord(bankTransactions, transactionId, { currency: 'CHF' })
    linkPayments([{ transactionId, entityType: 'expense', entityId, allocatedAmount: -amount }])
  }
  expect(getRecord(expenses, entityId)).toMatchObject({ status: 'paid', paidAmount: 103.01 })
})

// A payment makes even a draft paid. When it is unlinked, the bill goes back to the state it had
// before, which is the last of its status events: a draft, not final, although it was final once.
it('leaves a bill a draft again once its payment was for something else', async () => {
  const { lines } = await bill('other', -100)
  const event = (status: 'final' | 'draft') => ({ id: status, status, at: '2026-04-01' })
  const { id: entityId } = addRecord(expenses, {
    status: 'draft',
    isVendorBill: true,
    amountOriginal: 100,
    amountEur: 100,
    statusEvents: [event('final'), event('draft')],
  })
  const payment = { transactionId: lines[0]?.id ?? '', entityType: 'expense', entityId } as const
  linkPayments([{ ...payment, allocatedAmount: 100 }])
  expect(getRecord(expenses, entityId)?.status).toBe('paid')
  unlinkPayments(getLoaded(bankTransactionLinks).filter((link) => link.entityId === entityId))
  expect(getRecord(expenses, entityId)).toMatchObject({ status: 'draft', paidAmount: 0 })
})

// A link to a deleted document gives its line nothing. The link itself is kept, so that the line
// is matched again by counting once the document returns.
it('opens the payment of a document that was deleted, and closes it once that is back', async () => {
  const { lines, link } = await bill('from elsewhere', 1190, -4.9)
  const statuses = () => lines.map(({ id }) => getRecord(bankTransactions, id)?.status)
  const [, fee] = lines as [BankTransaction, BankTransaction]
  link(0, 1190)
  bookBankFees([fee])
  expect(statuses()).toEqual(['matched', 'matched'])
  const { id: expenseId } = getLoaded(expenses).find(
    ({ sourceTransactionId }) => sourceTransactionId === fee.id,
  ) as Expense
  const deletion = deleteExpenses([expenseId])
  await settleReceived([], new Set([expenseId]))
  expect(statuses()).toEqual(['matched', 'unmatched'])
  takeBack(deletion)
  await settleReceived([], new Set([expenseId]))
  expect(statuses()).toEqual(['matched', 'matched'])
  deleteExpenses([expenseId])
  // Booking the same fee again brings back the deleted expense instead of adding a second one, so
  // a line does not gather several records for one fee.
  bookBankFees([fee])
  expect([getRecord(expenses, expenseId)?.deleted, ...statuses()]).toEqual([false, 'matched', 'matched'])

  updateRecord(invoices, 'from elsewhere', { importedFrom: 'sevdesk' })
  // An imported invoice is removed outright, with no record left marked as deleted. Its payment is
  // opened by the same call, without `settleReceived`.
  await deleteImported('from elsewhere')
  expect([getRecord(invoices, 'from elsewhere'), ...statuses()]).toEqual([undefined, 'unmatched', 'matched'])
})

// Only the part of the payment that no document takes is booked: 93.15 - 92 = 1.15. The second
// call finds nothing left and adds nothing.
it('books as a bank fee what is left of a payment, such as the surcharge of a card', async () => {
  const { lines } = await bill('abroad', -93.15)
  const [payment] = lines as [BankTransaction]
  const { id: entityId } = addRecord(expenses, {
    uid: 'local',
    kind: 'manual',
    amountOriginal: 92,
    currencyOriginal: 'EUR',
    status: 'final',
    amountEur: 92,
  } satisfies Omit<Expense, 'id'>)
  linkPayments([{ transactionId: payment.id, entityType: 'expense', entityId, allocatedAmount: 92 }])
  const booking = bookBankFees([payment])
  bookBankFees([payment])
  const findFee = () =>
    getLoaded(expenses).find(({ sourceTransactionId }) => sourceTransactionId === payment.id)
  const fee = findFee()
  expect([fee?.amountEur, fee?.status, getRecord(bankTransactions, payment.id)?.status]).toEqual([
    1.15,
    'paid',
    'matched',
  ])
  takeBack(booking)
  expect([findFee()?.deleted, getRecord(bankTransactions, payment.id)?.status]).toEqual([true, 'unmatched'])
  bookBankFees([payment])
  expect([findFee()?.deleted, getRecord(bankTransactions, payment.id)?.status]).toEqual([false, 'matched'])

  // Shows what would be booked if some expenses were deleted, then restores everything. The
  // booking is taken back before the deletion, in reverse order, because it was made on top of it.
  const feesWithout = (...ids: string[]) => {
    const deletion = deleteExpenses(ids)
    const changes = bookBankFees([payment])
    const fees = getLoaded(expenses).filter(
      ({ sourceTransactionId, deleted }) => sourceTransactionId === payment.id && !deleted,
    )
    takeBack(changes)
    takeBack(deletion)
    return fees.map(({ amountEur, paidAmount }) => `${amountEur} by ${paidAmount}`).sort()
  }
  // Without the expense 92 is free again, but the fee of 1.15 is still there and keeps its amount,
  // so a second fee of 92 is added. With both deleted, the whole 93.15 becomes a single fee.
  expect(feesWithout(entityId)).toEqual(['1.15 by 1.15', '92 by 92'])
  expect(feesWithout(entityId, fee?.id ?? '')).toEqual(['93.15 by 93.15'])
})

// The first coffee is stored in euros although the account is in francs. A later file that names
// no currency has to recognise it all the same, or it would be imported twice. It accounts for one
// coffee only; the second one and the rent are new and take the currency of the account.
it('takes an amount without a currency for that of its account, also where it stands there in euros', async () => {
  const target = {
    accountId: addBankAccount({ displayName: 'Zürich', currency: 'CHF' }).id,
    source: 'csv',
  } as const
  const coffee = line(-5, 'Café', '')
  const rent = line(-900, 'Miete', '')
  await importLines((await compareWithLedger([coffee], target)).fresh, { ...target, description: '' })
  const told = [coffee, coffee, rent].map((each) => ({ ...each, currency: '' }))
  const { fresh, known } = await compareWithLedger(told, target)
  expect(known).toHaveLength(1)
  expect(fresh.map(({ amount, currency }) => `${amount} ${currency}`)).toEqual(['-5 CHF', '-900 CHF'])
  await importLines(fresh, { ...target, description: '' })
  // The stored lines are now one in euros and two in francs, and all three lines without a
  // currency find their counterpart among them.
  expect((await compareWithLedger(told, target)).known).toHaveLength(3)
})

// The fee is booked at once and its line is matched, but the expense stays a draft without an
// amount in euros. With the rate of 1.05 it becomes 10 × 1.05 = 10.50, and counting again brings
// the paid amount to the same.
it('waits for the exchange rate of a bank fee in another currency', async () => {
  const { lines } = await bill('in francs', -10)
  const { id } = lines[0] as BankTransaction
  updateRecord(bankTransactions, id, { currency: 'CHF' })
  const book = () => bookBankFees([getRecord(bankTransactions, id) as BankTransaction])
  const findFee = () =>
    getLoaded(expenses).find(({ sourceTransactionId }) => sourceTransactionId === id) as Expense
  // Booked, taken back and booked again: the expense that returns has to be the same draft in
  // francs as the one booked at first.
  takeBack(book())
  book()
  expect(findFee()).toMatchObject({ status: 'draft', deleted: false, amountOriginal: 10 })
  expect([findFee().amountEur, getRecord(bankTransactions, id)?.status]).toEqual([undefined, 'matched'])
  editExpense(findFee().id, { fxRate: 1.05 })
  await settleReceived([], new Set([findFee().id]))
  expect(findFee()).toMatchObject({ amountEur: 10.5, paidAmount: 10.5 })
})

// A question that fails leaves the stored status as it is and must not count as answered. The
// second round asks again and gets the new status; if the failure were remembered, it would stay
// active.
it('asks once more about a connection after a question that has failed', async () => {
  const { id } = addBankAccount({ displayName: 'Giro' })
  updateRecord(bankAccounts, id, { fintsCredentialId: 'c', fintsStatus: 'active' })
  vi.spyOn(bankRelay, 'getConnectionStatus')
    .mockRejectedValueOnce(new Error('offline'))
    .mockResolvedValue({ active: false, status: 'requires_tan' })
  for (const expected of ['active', 'requires_tan']) {
    await checkConnections(getRecords(bankAccounts))
    expect(getRecord(bankAccounts, id)?.fintsStatus).toBe(expected)
  }
})
