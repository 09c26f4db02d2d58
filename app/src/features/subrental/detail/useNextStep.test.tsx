import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addRecord, loadRecords } from '@/core/records'
import { createSubrental, updateSubrental } from '@/core/rental'
import { type Invoice, invoices } from '@/data/records/invoices'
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

it('calls no gear billed that joined the rental of a project after its invoice', async () => {
  await loadRecords(invoices)
  const rental = createSubrental({
    id: 'lent',
    linked_project_id: 'p',
    renter_name: 'Nordlicht',
    start_date: '2026-05-01',
    end_date: '2026-05-02',
    items: ['camera', 'lens'].map((id) => ({ id, gear_id: id, name: id, quantity: 1, price: 70 })),
  })
  const line = { id: 'l', quantity: 2, unitPrice: 70, sourceRef: { kind: 'subrental', id: 'lent' } }
  const lineItems = [{ ...line, rentedItem: { lineId: 'camera', gearId: 'camera', quantity: 1 } }]
  addRecord(invoices, { status: 'sent', linkedSubrentalId: 'lent', lineItems })
  const { result, rerender } = renderHook((current) => useNextStep(current, null, () => {}), {
    initialProps: rental,
  })
  await vi.waitFor(() =>
    expect(result.current).toMatchObject({
      step: 'returned',
      hint: 'Nobody has noted that it came back. 1 unit is on no invoice.',
    }),
  )
  rerender(updateSubrental('lent', { status: 'returned' }) as RentalTransaction)
  expect(result.current?.hint).toBe('All 2 units are back. No damage is noted. 1 unit is on no invoice.')
})
