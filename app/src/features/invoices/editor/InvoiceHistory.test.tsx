import { act, render, screen } from '@testing-library/react'
import { Suspense } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { loadRecords } from '@/core/records'
import { applyPayment, settleCreditNote } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { InvoiceHistory } from './InvoiceHistory'

const sent: Invoice = { id: 'i', status: 'sent', total: 100 }
const payment = { paidAt: '2026-02-03', paymentMethod: 'bank_transfer', reference: 'Konto Kiel' }
const credit: Invoice = { ...sent, total: -20, isCreditNote: true }

it.each([
  ['a payment', applyPayment(sent, payment), ['3.2.2026Paid, Konto Kiel']],
  ['a part', applyPayment(sent, { ...payment, amount: 40 }), ['3.2.202640.00 € paid, Konto Kiel']],
  [
    'an early payment',
    applyPayment(sent, { ...payment, amount: 98, discount: 2 }),
    ['3.2.202698.00 € paid, 2.00 € Skonto, Konto Kiel', '3.2.2026Paid'],
  ],
  [
    'a settled credit note',
    settleCreditNote(credit, { kind: 'refund', settledAt: '2026-02-03', note: 'Konto Kiel' }),
    ['3.2.2026Paid back, Konto Kiel'],
  ],
])('tells of %s its day, its way and what was noted of it', async (_, invoice, told) => {
  await loadRecords(invoices)
  await act(async () =>
    render(
      <Suspense>
        <InvoiceHistory invoice={invoice} />
      </Suspense>,
      { wrapper: MemoryRouter },
    ),
  )
  expect((await screen.findAllByRole('listitem')).map(({ textContent }) => textContent)).toEqual(told)
})
