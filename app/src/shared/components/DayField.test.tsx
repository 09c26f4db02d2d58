/*
 * Plays through a date that is only half filled in: the emptied input must not reach React, and
 * blur must restore the former day.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { expect, test, vi } from 'vitest'
import { DayField } from './DayField'

test('a day with an empty part keeps the others, and stands as before when focus leaves', () => {
  const onChange = vi.fn()
  render(<DayField label="Day" value="2027-01-15" onChange={onChange} />)
  const field = screen.getByLabelText<HTMLInputElement>('Day')
  fireEvent.focus(field)
  // Set by hand, because without badInput an empty value counts as a cleared day on blur.
  Object.defineProperty(field, 'validity', { value: { badInput: true } })
  fireEvent.input(field, { target: { value: '' } })
  expect(field.value).toBe('')
  expect(field.defaultValue).toBe('2027-01-15') // Firefox empties all parts when this changes.
  fireEvent.blur(field)
  expect(field.value).toBe('2027-01-15')
  expect(onChange).not.toHaveBeenCalledWith('')
})
