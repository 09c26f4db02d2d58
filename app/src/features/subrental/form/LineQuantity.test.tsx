/*
 * Types two numbers in a row into a LineQuantity held by a small parent, which merges each patch
 * into its line.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it } from 'vitest'
import type { RentalTransactionItem } from '@/data/records/rentalTransactions'
import { LineQuantity } from './LineQuantity'

function Line() {
  const [line, setLine] = useState<RentalTransactionItem>({ id: 'rail', quantity: 2 })
  return (
    <LineQuantity
      label="Quantity"
      line={line}
      onChange={(patch) => setLine((now) => ({ ...now, ...patch }))}
    />
  )
}

it('keeps the quantity of a line when somebody scans a bar code into it', async () => {
  render(<Line />)
  const field = screen.getByLabelText('Quantity')
  const user = userEvent.setup()
  const scan = async (code: string) => {
    await user.clear(field)
    await user.type(field, code)
    await user.tab()
  }
  // Replaces the first 2, so that the 3 at the end proves that the quantity from before the last
  // scan returns, not the one the line began with.
  await scan('3')
  await scan('4012345678901')
  expect(field).toHaveValue('3')
})
