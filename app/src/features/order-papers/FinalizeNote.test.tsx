import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it } from 'vitest'
import { FinalizeNote } from './FinalizeNote'

it('leaves out people who were typed as lines, until somebody puts them back', async () => {
  const lineItems = ['2. Kameraassistentin', 'Tarn K6'].map((description) => ({
    id: description,
    description,
    orderedQuantity: 1,
  }))
  render(<FinalizeNote note={{ id: 'n', lineItems }} onClose={() => {}} />)
  const person = screen.getByLabelText('Delivered: 2. Kameraassistentin')
  expect(person).toBeDisabled()
  expect(screen.getByLabelText('Delivered: Tarn K6')).toBeEnabled()
  await userEvent.click(screen.getByRole('button', { name: 'Put back: 2. Kameraassistentin' }))
  expect(person).toBeEnabled()
})
