import { render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import type { Invoice } from '@/data/records/invoices'
import { StornoDialog } from './StornoDialog'

it.each([
  ['names the invoice over a deposit, which would keep the money', { id: 'i', invoiceNumber: 'RE-7' }, 1],
  ['says nothing of its draft', { id: 'i' }, 0],
])('%s', (_, deposit: Invoice, notes) => {
  const actions = { isBusy: false, error: null, onConfirm: () => {}, onClose: () => {} }
  render(<StornoDialog quote={{ id: 'q', quoteNumber: 'ANG-1' }} deposit={deposit} {...actions} />)
  expect(screen.queryAllByText(/RE-7/)).toHaveLength(notes)
})
