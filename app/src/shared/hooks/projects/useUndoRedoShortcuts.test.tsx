/*
 * Checks when Ctrl+Z reaches the page's undo and when it is left to a dialog or a field. The
 * events are fired by hand, so the order of focus, input and key events in each test is what the
 * hook gets to see.
 */
import { fireEvent, render, screen, waitForElementToBeRemoved } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { ModalShell } from '@/shared/components/ModalShell'
import { useUndoRedoShortcuts } from './useUndoRedoShortcuts'

const undo = vi.fn()

function Page({ dialog }: { dialog?: 'dialog' | 'alertdialog' }) {
  useUndoRedoShortcuts({ undo, redo: () => {}, canUndo: true, canRedo: false })
  return (
    <ModalShell isOpen={dialog !== undefined} onClose={() => {}} role={dialog} label="Delete?">
      <button type="button">Cancel</button>
    </ModalShell>
  )
}

test('nothing is undone behind a dialog', async () => {
  const { rerender } = render(<Page dialog="dialog" />)
  fireEvent.keyDown(screen.getByText('Cancel'), { key: 'z', ctrlKey: true })
  rerender(<Page dialog="alertdialog" />)
  fireEvent.keyDown(screen.getByText('Cancel'), { key: 'z', ctrlKey: true })
  expect(undo).not.toHaveBeenCalled()
  rerender(<Page />)
  // The dialog stays in the document for a moment after it is closed, and the keys count for the
  // page only once it is gone.
  await waitForElementToBeRemoved(screen.queryByText('Cancel'))
  fireEvent.keyDown(document.body, { key: 'z', ctrlKey: true })
  expect(undo).toHaveBeenCalledOnce()
})

test('a field keeps the keys only for what is typed in it', () => {
  render(
    <>
      <Page />
      <input role="combobox" aria-expanded="false" aria-controls="choices" defaultValue="Cam One" />
      <input aria-label="Label" />
      <input aria-label="Day" type="date" />
    </>,
  )
  const field = screen.getByRole('combobox')
  // Answers how often the page's undo ran for one Ctrl+Z on the target; clearing first keeps
  // earlier calls out of the count.
  const undone = (target: HTMLElement) => {
    undo.mockClear()
    fireEvent.keyDown(target, { key: 'z', ctrlKey: true })
    return undo.mock.calls.length
  }
  // Nothing has been typed yet, so even the text fields leave the keys to the page.
  expect([field, screen.getByLabelText('Label'), screen.getByLabelText('Day')].map(undone)).toEqual([1, 1, 1])
  fireEvent.input(field, { target: { value: 'Cam T' } })
  expect(undone(field)).toBe(0)
  // Enter settles what was typed, and the same text then no longer belongs to the field's own
  // undo.
  fireEvent.keyDown(field, { key: 'Enter' })
  expect(undone(field)).toBe(1)

  const label = screen.getByLabelText('Label')
  // Focus lets the hook note the empty text as what the field held before. After "A" the texts
  // differ and the field keeps the keys; emptied again, they are equal and the page undoes.
  fireEvent.focusIn(label)
  fireEvent.input(label, { target: { value: 'A' } })
  expect(undone(label)).toBe(0)
  fireEvent.input(label, { target: { value: '' } })
  expect(undone(label), 'all of it is undone').toBe(1)
})
