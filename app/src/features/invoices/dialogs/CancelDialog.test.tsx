import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { Invoice } from '@/data/records/invoices'
import { CancelDialog } from './CancelDialog'

const inCash = { id: 'c', amount: 119, paidAt: '2026-12-20', paymentMethod: 'cash', registerId: 'till' }

it.each<[string, Partial<Invoice>, boolean, boolean]>([
  ['nothing', {}, false, false],
  ['the bank', { paidAmount: 119 }, true, false],
  ['the till', { paidAmount: 119, manualPayments: [inCash] }, false, true],
])('says what becomes of the money that %s has', (_, paid, isBank, isCash) => {
  const lock = { sessionId: 's', takeOver: async () => {} }
  const invoice = { id: 'a', invoiceNumber: 'RE-1', total: 119, ...paid }
  render(<CancelDialog {...{ invoice, lock }} onCredit={() => {}} onClose={() => {}} />)
  expect([!!screen.queryByText(/by bank/), !!screen.queryByText(/same till/)]).toEqual([isBank, isCash])
})
