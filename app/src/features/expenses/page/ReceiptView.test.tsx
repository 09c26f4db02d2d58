/*
 * Checks how removing a receipt works together with undo. Page ties ReceiptView to a real expense
 * model, so that typing and removing go through the same history as in the app. The first test
 * undoes a removal; the second attaches another receipt in between, after which the removal must
 * no longer be undoable.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord, loadRecords, undo, updateRecord } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import { toastStore } from '@/shared/services/showToast'
import { ReceiptView } from './ReceiptView'
import { useExpenseModel } from './useExpenseModel'

vi.mock('@/core/expenses', async (load) => ({
  ...(await load<object>()),
  // Stands in for storing a file: it writes the same address with another checksum, so only the
  // checksum tells the two receipts apart. attachmentUrl is declared further down, which works
  // because it is read only when this is called. The null says that nothing failed.
  attachReceipt: async (id: string) => {
    updateRecord(expenses, id, { attachmentUrl, attachmentSha256: 'of the next one' })
    return null
  },
}))
vi.mock('./useReceipt', () => ({ useReceipt: () => ({ state: 'loading' }) }))

const attachmentUrl = '{OPFS}:receipts/a.jpg'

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
  const { id } = addRecord(expenses, { status: 'draft', kind: 'manual', attachmentUrl })
  render(<Page id={id} />)
  fireEvent.click(screen.getByText('Type'))
  fireEvent.click(screen.getByLabelText('Remove receipt'))
  expect(getRecord(expenses, id)?.attachmentUrl).toBeFalsy()
  // Undo must take back the removal alone: the vendor typed before it is a step of its own.
  act(() => void undo())
  expect(getRecord(expenses, id)).toMatchObject({ attachmentUrl, vendor: 'Taxi Holm' })
})

it('brings no receipt back whose file has given way to that of the next one', async () => {
  await loadRecords(expenses)
  const first = { attachmentUrl, attachmentSha256: 'of the first one' }
  const { id } = addRecord(expenses, { status: 'draft', kind: 'manual', ...first })
  const { container } = render(<Page id={id} />)
  fireEvent.click(screen.getByLabelText('Remove receipt'))
  const files = [new File(['x'], 'next.jpg', { type: 'image/jpeg' })]
  // The async act waits for the upload to settle, since the old removal is forgotten only after
  // attachReceipt has returned.
  await act(async () =>
    fireEvent.change(container.querySelector('input[type=file]') as Element, { target: { files } }),
  )
  act(() => void undo())
  // No toast may be left, or its undo would still offer the old receipt.
  expect(toastStore.getState()).toEqual([])
  expect(getRecord(expenses, id)?.attachmentSha256).toBe('of the next one')
})
