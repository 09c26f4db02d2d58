/*
 * Searches real records through searchKinds: first by amount in several notations, then by the
 * number of an invoice before and after a payment is linked to it.
 */
import { expect, it } from 'vitest'
import { linkPayments, loadBankRecords } from '@/core/banking'
import { addRecord } from '@/core/records'
import { searchRecords } from '@/core/search'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { invoices } from '@/data/records/invoices'
import { translate as t } from '@/i18n'
import { searchKinds } from './searchKinds'

const surroundings = { t, devices: [], deviceById: () => undefined }
const find = async (query: string) => {
  const searched = { kinds: searchKinds, locale: 'en' as const, surroundings }
  const { hits } = await searchRecords(query, searched, new AbortController().signal)
  return hits.map(({ result }) => result.id)
}

it('finds payments by their amount as people write it, and by the number of a document once that is linked', async () => {
  await loadBankRecords()
  const add = (id: string, amount: number) =>
    addRecord(bankTransactions, {
      id,
      amount,
      currency: 'EUR',
      bookingDate: '2026-04-02',
      counterparty: id,
    } as BankTransaction)
  add('rent', -1166.2)
  add('coffee', -3.5)
  // Has the digits of the rent in another order, 1660.20 instead of 1166.20, so a loose comparison
  // of digits would find it too.
  add('other', 1660.2)
  for (const query of ['1.166,20', '1166.20', '1166,20', '1,166.20', '−1.166,20 €', 'EUR 1166,20'])
    expect(await find(query)).toEqual(['rent'])
  // The default runs only if the list is empty, and then fails the test; it also spares the next
  // line a check for undefined.
  const [{ match } = expect.fail()] = searchKinds
  expect(match({ amount: -1166.2, currency: 'EUR' }, ['1166.20'])).toMatchObject([{ shown: '−1,166.20 €' }])
  expect(await find('RE-2026-0042')).toEqual([])
  addRecord(invoices, { id: 'i', invoiceNumber: 'RE-2026-0042', status: 'sent', total: 1660.2 })
  linkPayments([{ transactionId: 'other', entityType: 'invoice', entityId: 'i', allocatedAmount: 1660.2 }])
  // The bank line itself holds no invoice number, so this hit comes through the link.
  expect(await find('RE-2026-0042')).toEqual(['other'])
})
