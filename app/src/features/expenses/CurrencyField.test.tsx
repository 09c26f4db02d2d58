/*
 * Checks that a currency can be picked by typing its name, and that an unknown value stays
 * visible.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { CurrencyField } from './CurrencyField'

it('finds the money of any country by its name, and keeps what nobody knows', async () => {
  const choose = vi.fn()
  render(<CurrencyField value="Fr." onChange={choose} />)
  const field = screen.getByRole<HTMLInputElement>('combobox', { name: 'Currency' })
  // No currency has the code "Fr.", so it shows because the field adds its own value as an option.
  expect(field.value).toBe('Fr.')
  await userEvent.type(field, 'Moroccan Dirham')
  await userEvent.click(await screen.findByRole('option', { name: /^MAD/ }))
  expect(choose).toHaveBeenCalledWith('MAD')
})
