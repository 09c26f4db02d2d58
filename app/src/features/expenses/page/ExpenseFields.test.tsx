import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { addRecord, getRecord, loadRecords } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import { ExpenseFields } from './ExpenseFields'
import { useExpenseModel } from './useExpenseModel'

const Page = ({ id }: { id: string }) => <ExpenseFields model={useExpenseModel(id)} categories={[]} />

it('takes the currency of a receipt that was read before its total was typed to the end', async () => {
  const user = userEvent.setup()
  await loadRecords(expenses)
  const ocrExtractedFields = [
    { field: 'amount', value: 120, confidence: 0.9 },
    { field: 'currency', value: 'USD', confidence: 0.9 },
  ]
  const { id } = addRecord(expenses, { currencyOriginal: 'EUR', amountOriginal: 12, ocrExtractedFields })
  render(<Page id={id} />)
  await user.type(await screen.findByLabelText('Total with VAT'), '120', {
    initialSelectionStart: 0,
    initialSelectionEnd: 9,
  })
  expect(getRecord(expenses, id)).toMatchObject({ amountOriginal: 120, currencyOriginal: 'USD', taxRate: 0 })
})
