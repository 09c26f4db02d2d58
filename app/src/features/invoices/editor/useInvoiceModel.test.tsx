import { act, renderHook } from '@testing-library/react'
import { expect, it } from 'vitest'
import { addRecord, getRecord, loadRecords } from '@/core/records'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useInvoiceModel } from './useInvoiceModel'

it('forgets the exchange rate of a currency that an invoice no longer has', async () => {
  await loadRecords(invoices)
  const { id } = addRecord(invoices, { status: 'draft', currency: 'USD', fxRate: 0.9 })
  const read = () => getRecord(invoices, id) as Invoice
  const { result } = renderHook(() => useInvoiceModel(read(), () => {}))
  act(() => result.current.set({ notes: 'Kran', currency: 'USD' }))
  expect(read()).toMatchObject({ notes: 'Kran', fxRate: 0.9 })
  act(() => result.current.set({ currency: 'CHF' }))
  expect(read()).toMatchObject({ currency: 'CHF', fxRate: null })
})

it('ends the service with the days of the lines, until somebody chooses the last one', async () => {
  await loadRecords(invoices)
  const { id } = addRecord(invoices, { status: 'draft', lineItems: [] })
  const read = () => getRecord(invoices, id) as Invoice
  const { result } = renderHook(() => useInvoiceModel(read(), () => {}))
  const setDays = (quantity: number) =>
    act(() => result.current.set({ lineItems: [{ id: 'l', unit: 'day', quantity, unitPrice: 480 }] }))
  act(() => result.current.set({ leistungsdatumStart: '2026-12-28' }))
  expect(read().leistungsdatumEnd).toBe('2026-12-28')
  setDays(2.5)
  expect(read().leistungsdatumEnd).toBe('2026-12-30')
  act(() => result.current.set({ leistungsdatumStart: '2026-12-30' }))
  expect(read().leistungsdatumEnd).toBe('2027-01-01')
  // A lamp and 20 cables for 3 days.
  const lineItems = [3, 60].map((quantity) => ({
    id: `${quantity}`,
    unit: 'day',
    quantity,
    sourceRef: { kind: 'gear', id: `${quantity}` },
  }))
  act(() => result.current.set({ lineItems }))
  expect(read().leistungsdatumEnd).toBe('2027-01-01')

  // Three people worked on one day.
  act(() => result.current.set({ leistungsdatumEnd: '2026-12-30' }))
  setDays(1)
  setDays(12)
  expect(read().leistungsdatumEnd).toBe('2026-12-30')
  act(() => result.current.set({ leistungsdatumStart: '2026-12-28' }))
  expect(read().leistungsdatumEnd).toBe('2026-12-28')
})

it('takes the discount of a quote off what was quoted alone, to the cent', async () => {
  await loadRecords(invoices)
  const sourceRef = { kind: 'quote', id: 'q' }
  const work = { taxRate: 19, quantity: 1 }
  const { id } = addRecord(invoices, {
    status: 'draft',
    globalDiscount: { type: 'percent', value: 10 },
    lineItems: [
      { ...work, id: 'camera', sourceRef, unitPrice: 33.35 },
      { ...work, id: 'lens', sourceRef, unitPrice: 33.35 },
      { ...work, id: 'focus', sourceRef, unitPrice: 500, quantity: 2 },
    ],
  })
  const read = () => getRecord(invoices, id) as Invoice
  const { result } = renderHook(() => useInvoiceModel(read(), () => {}))
  act(() => result.current.set({ notes: 'Kran' }))
  expect(read()).toMatchObject({ subtotal: 960.03, globalDiscount: { value: 10 } })
  const overtime = { ...work, id: 'overtime', unitPrice: 200 }
  act(() => result.current.editLines((lines) => [...lines, overtime]))
  expect(read()).toMatchObject({ subtotal: 1160.03, globalDiscount: null })
  expect(read().lineItems?.[2]).toMatchObject({ lineDiscountType: 'percent', lineDiscountValue: 10 })
  // Whoever gives one on everything afterwards means everything.
  act(() => result.current.set({ globalDiscount: { type: 'percent', value: 20 } }))
  act(() => result.current.editLines((lines) => [...lines, { ...overtime, id: 'more' }]))
  expect(read()).toMatchObject({ subtotal: 1088.02, globalDiscount: { value: 20 } })
})

it('shows a final invoice with the sum that an earlier version has issued', async () => {
  await loadRecords(invoices)
  const work = { taxRate: 19, quantity: 1 }
  const invoice = addRecord(invoices, {
    status: 'finalized',
    globalDiscount: { type: 'percent', value: 10 },
    lineItems: [
      { ...work, id: 'camera', unitPrice: 1000 },
      { ...work, id: 'paid', unitPrice: -300, isDeduction: true },
    ],
    subtotal: 630,
  })
  const { result } = renderHook(() => useInvoiceModel(invoice, () => {}))
  expect(result.current.totals).toMatchObject({ subtotal: 630, total: 749.7 })
})
