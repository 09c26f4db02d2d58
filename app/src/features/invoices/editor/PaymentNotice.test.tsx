import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { addRecord, loadRecords } from '@/core/records'
import { replaceAppState } from '@/core/state'
import { createEmptyState } from '@/data/createEmptyState'
import { type BankTransactionLink, bankTransactionLinks } from '@/data/records/bankTransactionLinks'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { expenses } from '@/data/records/expenses'
import { PaymentNotice } from './PaymentNotice'

it.each([
  [0, /it counts as paid/],
  [200, /350\.00\s€ is here already/],
  [550, /belongs to another document/],
])(
  'says how far a payment will pay the draft that was made from it (%d linked elsewhere)',
  async (allocatedAmount, text) => {
    replaceAppState(createEmptyState())
    await Promise.all([bankTransactions, bankTransactionLinks, expenses].map((kind) => loadRecords(kind)))
    addRecord(bankTransactions, { id: 'pay', amount: 550, currency: 'EUR' } as BankTransaction)
    const link = { transactionId: 'pay', entityType: 'invoice', entityId: 'other', allocatedAmount }
    if (allocatedAmount) addRecord(bankTransactionLinks, { id: 'link', ...link } as BankTransactionLink)
    render(<PaymentNotice paymentId="pay" total={549.99} currency="EUR" />, { wrapper: MemoryRouter })
    expect(await screen.findByText(text)).toBeTruthy()
  },
)
