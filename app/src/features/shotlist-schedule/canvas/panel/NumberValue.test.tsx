/*
 * Checks how `NumberValue` reads typed text by its unit: a comma may group thousands in kelvin,
 * but marks decimals in metres.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { NumberValue } from './NumberValue'

it.each([
  ['K', '5,600', 5600],
  ['K', '3200 K', 3200],
  ['mm', '24.89', 24.89],
  ['mm', '24,89', 24.89],
  ['m', '1.250', 1.25],
  ['m', '2,5', 2.5],
  ['m', 'far', undefined],
])('reads in %s what is typed as "%s"', (unit, typed, expected) => {
  const onChange = vi.fn()
  render(<NumberValue label="Measure" unit={unit} value={1} onChange={onChange} />)
  const field = screen.getByRole('textbox', { name: 'Measure' })
  fireEvent.change(field, { target: { value: typed } })
  // Leaving the field is what saves; typing alone reports nothing.
  fireEvent.blur(field)
  // Unreadable text must cause no call at all, since a call with undefined would mean that the
  // field was emptied.
  expect(onChange.mock.calls).toEqual(expected === undefined ? [] : [[expected]])
})
