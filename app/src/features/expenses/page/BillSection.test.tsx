/*
 * Checks on real records that pressing twice takes back only one payment.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it } from 'vitest'
import { payBill } from '@/core/expenses'
import { addRecord, getRecord, loadRecords, useRecord } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import { BillSection } from './BillSection'
import type { ExpenseModel } from './useExpenseModel'

/**
 * Reads the record live, so that the rows move up after the first press as they do on the page.
 * The model has no `set`, so fields cannot be edited in this test.
 */
function Bill({ id }: { id: string }) {
  const model = { expense: useRecord(expenses, id), isStored: true, isDraft: false }
  return <BillSection model={model as ExpenseModel} onPay={() => {}} />
}

it('takes back one payment, not the one that moves up into its place, where somebody presses twice', async () => {
  await loadRecords(expenses)
  const { id } = addRecord(expenses, { status: 'final', isVendorBill: true, amountEur: 100 })
  for (const amount of [60, 40]) payBill(id, { amount, date: '2026-04-02' })
  render(<Bill id={id} />)
  // `detail` is the browser's count of clicks in a row. After the first click the 60 is gone and
  // the 40 stands first, so the second click meets the button of another payment and has to be
  // ignored.
  for (const detail of [1, 2])
    fireEvent.click(screen.getAllByRole('button', { name: 'Take this payment back' })[0] as Element, {
      detail,
    })
  expect(getRecord(expenses, id)?.manualPayments).toMatchObject([{ amount: 40 }])
})
