import { expect, it, vi } from 'vitest'
import { linkPayments, loadBankRecords } from '@/core/banking'
import { setExchangeRate } from '@/core/invoices'
import { addRecord, getRecord } from '@/core/records'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { invoices } from '@/data/records/invoices'
import startBanking from './onStart'

it('counts euros anew once the exchange rate of their invoice is another one', async () => {
  await loadBankRecords()
  const { id: entityId } = addRecord(invoices, { status: 'sent', total: 1000, currency: 'USD', fxRate: 0.9 })
  const { id: transactionId } = addRecord(bankTransactions, {
    ...{ amount: 900, currency: 'EUR', bookingDate: '2026-04-02', status: 'unmatched' },
  } as BankTransaction)
  linkPayments([{ transactionId, entityType: 'invoice', entityId, allocatedAmount: 900 }])
  const now = () => getRecord(invoices, entityId)
  expect(now()?.status).toBe('paid')
  startBanking()
  setExchangeRate(entityId, 1.2, {})
  await vi.waitFor(() => expect(now()).toMatchObject({ status: 'partially_paid', paidAmount: 750 }), 5000)
})
