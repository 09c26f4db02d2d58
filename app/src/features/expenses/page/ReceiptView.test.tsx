import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord, loadRecords, undo } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import { ReceiptView } from './ReceiptView'
import { useExpenseModel } from './useExpenseModel'

vi.mock('./useReceipt', () => ({ useReceipt: () => ({ state: 'loading' }) }))

function Page({ id }: { id: string }) {
  const model = useExpenseModel(id)
  return (
    <>
      <button type="button" onClick={() => model.set({ vendor: 'Taxi Holm' })}>
        Type
      </button>
      <ReceiptView model={model} />
    </>
  )
}

it('brings a removed receipt back by the undo key, and leaves what was typed before', async () => {
  await loadRecords(expenses)
  const attachmentUrl = '{OPFS}:receipts/a.jpg'
  const { id } = addRecord(expenses, { status: 'draft', kind: 'manual', attachmentUrl })
  render(<Page id={id} />)
  fireEvent.click(screen.getByText('Type'))
  fireEvent.click(screen.getByLabelText('Remove receipt'))
  expect(getRecord(expenses, id)?.attachmentUrl).toBeFalsy()
  act(() => void undo())
  expect(getRecord(expenses, id)).toMatchObject({ attachmentUrl, vendor: 'Taxi Holm' })
})
