import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { ColumnsStep } from './ColumnsStep'

it('goes on with the chosen columns, and does not end the import', async () => {
  const user = userEvent.setup()
  const onDone = vi.fn()
  const onClose = vi.fn()
  const table = { columns: ['Tag', 'Wer', 'Wert'], rows: [] } as never
  render(<ColumnsStep table={table} onDone={onDone} onClose={onClose} />)
  for (const [field, column] of [
    ['Booking date', 'Tag'],
    ['Name', 'Wer'],
    ['Amount', 'Wert'],
  ] as const) {
    await user.click(screen.getByLabelText(field))
    await user.click(await screen.findByRole('option', { name: column }))
  }
  await user.click(screen.getByRole('button', { name: 'Next' }))
  expect(onDone).toHaveBeenCalledWith({ bookingDate: 'Tag', counterparty: 'Wer', amount: 'Wert' })
  expect(onClose).not.toHaveBeenCalled()
})
