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
