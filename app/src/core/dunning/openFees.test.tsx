import { renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { mergeVersions } from '@/data/changes'
import { bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { expenses } from '@/data/records/expenses'
import { type Invoice, invoices } from '@/data/records/invoices'
import { linkPayments } from '../banking'
import { addRecord, getRecord, loadRecords } from '../records'
import { settleFees, useOpenFees } from '.'

it.each([
  [100, 45],
  [120, 25],
  [145, 0],
])('asks what became of fees of 45 where the bank brought %i for an invoice over 100', async (came, left) => {
  const kinds = [invoices, bankTransactions, bankTransactionLinks, expenses]
  await Promise.all(kinds.map((kind) => loadRecords(kind)))
  const { id } = addRecord(invoices, {
    status: 'overdue',
    total: 100,
    mahnungen: [{ id: 'letter', stage: 1, mahngebuehr: 5, verzugspauschale: 40 }],
  })
  const line = { amount: came, currency: 'EUR', bookingDate: '2026-03-01', status: 'unmatched' }
  const { id: transactionId } = addRecord(bankTransactions, line as BankTransaction)
  linkPayments([{ transactionId, entityType: 'invoice', entityId: id, allocatedAmount: came }])
  const asked = () =>
    renderHook(useOpenFees).result.current.flatMap(({ invoice, fees }) => (invoice.id === id ? fees : []))
  expect(asked()).toEqual(left ? [left] : [])
  settleFees(getRecord(invoices, id) as Invoice, false, '')
  expect(asked()).toEqual([])
})

it('counts no fees as paid that one device has waived, where another one says that they came', async () => {
  await loadRecords(invoices)
  const settled = (cameToo: boolean) => {
    const mahnungen = [{ id: 'letter', stage: 1, mahngebuehr: 5 }]
    const { id } = addRecord(invoices, { status: 'paid', total: 100, mahnungen })
    const common = getRecord(invoices, id) as Invoice
    settleFees(common, cameToo, '')
    return { ...getRecord(invoices, id), id: 'one' } as Invoice
  }
  const waived = settled(false)
  const received = settled(true)
  const { mahnungSettlementOnPayment: _, paidFees: __, ...common } = received
  for (const [mine, theirs] of [
    [waived, received],
    [received, waived],
  ]) {
    const merged = mergeVersions(invoices, { common, mine, theirs }).record as Invoice
    expect(merged.paidFees).toBe(merged.mahnungSettlementOnPayment === 'full' ? 5 : 0)
  }
})
