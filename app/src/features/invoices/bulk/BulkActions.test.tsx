import { act, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { addRecord, getRecord, loadRecords } from '@/core/records'
import { openAmountsOf } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { toIsoDay } from '@/shared/utils/dates'
import { BulkActions } from './BulkActions'

it('marks several invoices as paid, those in time less their Skonto, and none of which nobody owes anything', async () => {
  await loadRecords(invoices)
  const skonto = { percent: 2, withinDays: 7 }
  const sent = { status: 'sent', subtotal: 1000, total: 1190, skonto } as const
  const all: readonly Invoice[] = [
    { id: 'early', ...sent, invoiceDate: toIsoDay(new Date()) },
    { id: 'late', ...sent, invoiceDate: '2020-01-01' },
    { id: 'francs', ...sent, invoiceDate: '2020-01-01', currency: 'CHF', fxRate: 0.5 },
    { id: 'credited', ...sent },
    {
      id: 'note',
      status: 'finalized',
      isCreditNote: true,
      creditsInvoiceId: 'credited',
      subtotal: -1000,
      total: -1190,
    },
  ]
  for (const invoice of all) addRecord(invoices, invoice)
  const nothing = () => {}
  await act(async () =>
    render(
      <BulkActions
        selected={all}
        open={openAmountsOf(all)}
        locks={new Map()}
        onExport={nothing}
        onDone={nothing}
      />,
    ),
  )
  await userEvent.click(screen.getByRole('button', { name: 'Mark as paid' }))
  expect(await screen.findByText('2,975.00 €')).toBeVisible()
  await userEvent.click(screen.getByRole('switch', { name: 'Write off 23.80 € as Skonto' }))
  await userEvent.click(screen.getAllByRole('button', { name: 'Mark as paid' }).at(-1) as HTMLElement)
  const paid = all.map(({ id }) => getRecord(invoices, id)?.status)
  expect(paid).toEqual(['paid', 'paid', 'paid', 'sent', 'finalized'])
  expect(getRecord(invoices, 'early')?.manualPayments).toMatchObject([{ amount: 1166.2, discount: 23.8 }])
})
