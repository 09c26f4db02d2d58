/*
 * Checks the dialog that finalizes a delivery note: which lines begin as left out, and what
 * appears when no number can be had without an account.
 */
import { cleanup, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { MemoryRouter } from 'react-router'
import { afterEach, expect, it } from 'vitest'
import { FinalizeNote } from './FinalizeNote'

// Both tests render into the same document, so the first dialog has to go before the second looks
// for its only checkbox.
afterEach(cleanup)

it('leaves out people who were typed as lines, until somebody puts them back', async () => {
  const lineItems = ['2. KA', 'Tarn K6'].map((description) => ({
    id: description,
    description,
    orderedQuantity: 1,
  }))
  // No interaction comes before the first checks, so they cover the initial state alone.
  render(<FinalizeNote note={{ id: 'n', lineItems }} onClose={() => {}} />)
  const person = screen.getByLabelText('Delivered: 2. KA')
  expect(person).toBeDisabled()
  expect(screen.getByLabelText('Delivered: Tarn K6')).toBeEnabled()
  await userEvent.click(screen.getByRole('button', { name: 'Put back: 2. KA' }))
  expect(person).toBeEnabled()
})

it('leads to the account that gives the number where nobody is signed in', async () => {
  const note = { id: 'n', lineItems: [{ id: 'l', description: 'Tarn K6', orderedQuantity: 1 }] }
  render(<FinalizeNote note={note} onClose={() => {}} />, { wrapper: MemoryRouter })
  // The submit button stays disabled until this is ticked.
  await userEvent.click(screen.getByRole('checkbox'))
  await userEvent.click(screen.getByRole('button', { name: 'Finalize' }))
  // The button appears only once the run has been rejected, hence the waiting query.
  expect(await screen.findByRole('button', { name: 'Sign in' })).toBeVisible()
})
