import { act, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { TimeInput } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'

it.each([
  ['a time', TimeInput, '99:99', /There is no 99:99/],
  ['a day', DayField, '31.2.2027', /February has 28 days/],
])('saves no form with %s that does not exist before that was read', async (_, Input, typed, problem) => {
  const save = vi.fn((event: Event) => event.preventDefault())
  render(
    <form onSubmit={({ nativeEvent }) => save(nativeEvent)}>
      <Input label="When" value="" onChange={() => {}} />
      <button type="submit">Save</button>
    </form>,
  )
  const field = screen.getByLabelText('When')
  const button = screen.getByRole('button', { name: 'Save' })
  await userEvent.type(field, typed)
  await userEvent.click(button)
  expect(save).not.toHaveBeenCalled()
  expect(screen.getByText(problem)).toBeVisible()
  expect(field).toHaveFocus()
  await userEvent.click(button)
  expect(save).toHaveBeenCalledOnce()
})

it('holds a single press of those who need neither pointer nor keys, as with a screen reader', async () => {
  const save = vi.fn((event: Event) => event.preventDefault())
  render(
    <form onSubmit={({ nativeEvent }) => save(nativeEvent)}>
      <TimeInput label="When" value="" onChange={() => {}} />
      <button type="submit">Save</button>
    </form>,
  )
  await userEvent.type(screen.getByLabelText('When'), '99:99')
  const button = screen.getByRole('button', { name: 'Save' })
  const press = () => {
    act(() => button.focus())
    fireEvent.click(button)
  }
  press()
  expect(save).not.toHaveBeenCalled()
  press()
  expect(save).toHaveBeenCalledOnce()
})
