/*
 * Runs startBanking against changes of records and waits for the sums and states it leaves on
 * invoices and expenses. One helper adds an invoice and hands out a function that pays it, the
 * other adds an expense that is already linked to its payment. The recount comes half a second
 * after the last change, so the tests poll for a result, or sleep a full second first where a
 * wrong recount would have to show. Edits of another device are played in through receivedRecords.
 */
import { expect, it, vi } from 'vitest'
import { linkPayments, loadBankRecords, renewHashes } from '@/core/banking'
import { payBill } from '@/core/expenses'
import { setExchangeRate } from '@/core/invoices'
import { addRecord, getRecord, receivedRecords, takeBack, updateRecord } from '@/core/records'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { type Expense, expenses } from '@/data/records/expenses'
import { type Invoice, invoices } from '@/data/records/invoices'
import startBanking from './onStart'

/** An invoice of 1000, and what links a payment to it. */
async function sentInvoice(fields: Partial<Invoice> = {}) {
  // Unlike the helper for expenses, this one does not call startBanking, so that a test can change
  // the invoice before anything listens.
  await loadBankRecords()
  const { id: entityId } = addRecord(invoices, { status: 'sent', total: 1000, ...fields })
  // The currency is that of the bank line, not of the invoice: by default euros, also for an
  // invoice in dollars. The returned changes are what takeBack needs to undo this one link.
  const pay = (amount: number, currency = 'EUR') => {
    const { id: transactionId } = addRecord(bankTransactions, {
      amount,
      currency,
      bookingDate: '2026-04-02',
      status: 'unmatched',
    } as BankTransaction)
    return linkPayments([{ transactionId, entityType: 'invoice', entityId, allocatedAmount: amount }])
  }
  // Polls for up to five seconds and compares just the fields given, so a state that already holds
  // passes at once.
  const becomes = (state: Partial<Invoice>) =>
    vi.waitFor(() => expect(getRecord(invoices, entityId)).toMatchObject(state), 5000)
  return { id: entityId, pay, becomes }
}

it('counts euros anew once the exchange rate of their invoice is another one', async () => {
  const { id, pay, becomes } = await sentInvoice({ currency: 'USD', fxRate: 0.9 })
  pay(900)
  await becomes({ status: 'paid' })
  setExchangeRate(id, 1.2, {}) // typed while the page still loads
  // Nothing was subscribed when the rate became 1.2, so startBanking has to find the invoice by an
  // updatedAt later than the start of the page. The 900 euros then pay 900 / 1.2 = 750 of 1000
  // dollars, where at 0.9 they had paid all 1000.
  startBanking()
  await becomes({ status: 'partially_paid', paidAmount: 750 })
  setExchangeRate(id, 0.9, {})
  await becomes({ status: 'paid', paidAmount: 1000 })
})

/** An expense of 100, and a payment of that. */
async function paidExpense(currency: string, fields: Partial<Expense>) {
  await loadBankRecords()
  startBanking()
  const { id: entityId } = addRecord(expenses, {
    status: 'draft',
    currencyOriginal: currency,
    amountOriginal: 100,
    ...fields,
  })
  const { id: transactionId } = addRecord(bankTransactions, {
    amount: -100,
    currency,
    bookingDate: '2026-04-02',
    status: 'unmatched',
  } as BankTransaction)
  // The bank line is negative because money went out, while the allocated amount is given without
  // a sign.
  linkPayments([{ transactionId, entityType: 'expense', entityId, allocatedAmount: 100 }])
  return {
    edit: (edit: Partial<Expense>) => updateRecord(expenses, entityId, edit),
    becomes: (state: Partial<Expense>) =>
      vi.waitFor(() => expect(getRecord(expenses, entityId)).toMatchObject(state), 5000),
  }
}

it('counts francs once somebody knows what their expense is worth, and anew when that changes', async () => {
  const { edit, becomes } = await paidExpense('CHF', {})
  // All 100 of 100 francs are paid, so the paid sum equals whatever the whole expense is worth in
  // euros: first 105, then 107.
  edit({ amountEur: 105 })
  await becomes({ paidAmount: 105 })
  edit({ amountEur: 107 })
  await becomes({ paidAmount: 107 })
})

it('closes no bill while its amount is being typed', async () => {
  const { edit, becomes } = await paidExpense('EUR', { isVendorBill: true, amountEur: 100 })
  await becomes({ status: 'paid' })
  edit({ status: 'final' })
  edit({ status: 'draft' })
  edit({ amountOriginal: 2, amountEur: 2 })
  // Longer than the pause of 500 ms, so a recount would run while the amount reads 2. The 100
  // already paid would cover that, and the bill must still stay a draft.
  await new Promise((resolve) => setTimeout(resolve, 1000))
  edit({ amountOriginal: 250, amountEur: 250 })
  await becomes({ status: 'draft', amountEur: 250, paidAmount: 100 })
})

it('closes a bill that two devices have paid in parts, until one is taken back', async () => {
  await loadBankRecords()
  startBanking()
  const { id } = addRecord(expenses, { status: 'final', isVendorBill: true, amountEur: 100 })
  const date = '2026-04-02'
  const changes = payBill(id, { amount: 60, date })
  const before = getRecord(expenses, id)
  const manualPayments = [...(before?.manualPayments ?? []), { id: 'theirs', amount: 40, date }]
  // The received record has both parts, 60 and 40, but its other fields still come from before the
  // second one. The status can turn to paid only by adding the parts up anew.
  receivedRecords.commit([{ key: expenses.key, id, before, after: { ...before, id, manualPayments } }])
  const becomes = (status: string) =>
    vi.waitFor(() => expect(getRecord(expenses, id)?.status).toBe(status), 5000)
  await becomes('paid')
  // Takes back the 60 paid here. The 40 of the other device has to stay, which leaves the bill
  // paid in part.
  takeBack(changes)
  await becomes('partially_paid')
})

it('opens a paid bill again once another device has taken a part back', async () => {
  await loadBankRecords()
  startBanking()
  const { id } = addRecord(expenses, { status: 'final', isVendorBill: true, amountEur: 100 })
  for (const amount of [60, 40]) payBill(id, { amount, date: '2026-04-02' })
  const before = getRecord(expenses, id)
  // Drops the first part, while the status is copied from the record that had both. Either part
  // alone is less than the 100 owed.
  const manualPayments = before?.manualPayments?.slice(1)
  receivedRecords.commit([{ key: expenses.key, id, before, after: { ...before, id, manualPayments } }])
  await vi.waitFor(() => expect(getRecord(expenses, id)?.status).toBe('partially_paid'), 5000)
})

it('counts what an older version took for another currency', async () => {
  startBanking()
  const { pay, becomes } = await sentInvoice()
  // The sign is not the code EUR, so the payment does not count for the invoice until renewHashes
  // has gone over the lines.
  pay(1000, '€')
  await becomes({ status: 'sent' })
  await renewHashes()
  await becomes({ status: 'paid' })
})

it('dates an invoice anew whose payment an older version had taken a year too early', async () => {
  startBanking()
  const { id: entityId, becomes } = await sentInvoice()
  const { id: transactionId } = addRecord(bankTransactions, {
    amount: 1000,
    currency: 'EUR',
    bookingDate: '2026-01-02',
    valueDate: '2026-12-31',
    source: 'sync',
    status: 'unmatched',
  } as BankTransaction)
  linkPayments([{ transactionId, entityType: 'invoice', entityId, allocatedAmount: 1000 }])
  // Booked on 2 January but valued on 31 December of the same year: the booking belongs to the
  // January after it, and renewHashes moves the date to 2027.
  await becomes({ status: 'paid', paidAt: '2026-01-02' })
  await renewHashes()
  await becomes({ status: 'paid', paidAt: '2027-01-02' })
})

it('counts nothing by an exchange rate that is still being typed', async () => {
  const { id, pay, becomes } = await sentInvoice({ currency: 'CHF', fxRate: 1.1 })
  pay(1100)
  startBanking()
  // The rates follow each other after 300 ms, within the pause of 500, so each one starts the wait
  // again. At a rate of 2 the 1100 euros would pay just 550 of 1000; at the last one, 1.08, they
  // pay about 1018.
  for (const rate of [2, 2.1, 1.08]) {
    setExchangeRate(id, rate, {})
    await new Promise((resolve) => setTimeout(resolve, 300))
  }
  await new Promise((resolve) => setTimeout(resolve, 1000))
  // A single entry in the history proves that the invoice was not opened and closed again in
  // between.
  await becomes({ status: 'paid', statusHistory: [expect.objectContaining({ status: 'paid' })] })
})

it('keeps what a later payment has paid when an earlier link is undone', async () => {
  startBanking()
  const { pay, becomes } = await sentInvoice()
  const first = pay(400)
  pay(600)
  takeBack(first)
  await becomes({ status: 'partially_paid', paidAmount: 600 })

  // These 300 were paid without any link. Once the link of 400 is undone, a sum made from links
  // alone would be 0, so the earlier amount has to survive the recount.
  const imported = await sentInvoice({ status: 'partially_paid', paidAmount: 300 })
  takeBack(imported.pay(400))
  await new Promise((resolve) => setTimeout(resolve, 1000))
  await imported.becomes({ status: 'partially_paid', paidAmount: 300 })
})
