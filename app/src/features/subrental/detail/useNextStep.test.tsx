import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { createSubrental, updateSubrental } from '@/core/rental'
import type { Invoice } from '@/data/records/invoices'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { useNextStep } from './useNextStep'

it('asks for a new invoice while a rental has more days than its own one, and for none afterwards', async () => {
  const issued = {
    linkedSubrentalId: 'r',
    invoiceNumber: 'INV-2026-0001',
    leistungsdatumStart: '2026-05-01',
    leistungsdatumEnd: '2026-05-03',
  } as Invoice
  const to = { end_date: '2026-05-05' }
  const extended = createSubrental({
    id: 'r',
    status: 'returned',
    start_date: '2026-05-01',
    ...to,
    items: [{ id: 'a', name: 'Camera', price: 60 }],
    invoice_number: 'INV-2026-0001',
    issuedInvoices: [issued],
    periodExtensions: [{ id: 'e', at: '2026-05-03T10:00:00Z', from: { end_date: '2026-05-03' }, to }],
  })
  const { result, rerender } = renderHook((rental) => useNextStep(rental, null, () => {}), {
    initialProps: extended,
  })
  await vi.waitFor(() =>
    expect(result.current).toMatchObject({
      label: 'Write invoice',
      hint: '2 days are not on invoice INV-2026-0001.',
    }),
  )
  const issuedInvoices = [{ ...issued, leistungsdatumEnd: to.end_date }]
  rerender(updateSubrental('r', { issuedInvoices }) as RentalTransaction)
  expect(result.current?.step).toBeNull()
})

it('counts as out what was handed over, and nothing that joined the rental since', () => {
  const rental = createSubrental({
    status: 'active',
    start_date: '2026-05-01',
    end_date: '2026-05-03',
    items: ['camera', 'lens'].map((id) => ({ id, name: id, quantity: 1 })),
    deliveryNote: { finalizedAt: '2026-05-01T08:00:00Z', coveredQuantities: { camera: 1 } },
  })
  const { result } = renderHook(() => useNextStep(rental, null, () => {}))
  expect(result.current).toMatchObject({ step: 'takeBack', hint: '1 unit is out.' })
})
