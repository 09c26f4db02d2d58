import { act, fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { GroupedList } from './GroupedList'

const rows = Array.from({ length: 300 }, (_, index) => ({ id: `cable ${index}` }))

it('draws a part of a long list, and keys move through it without drawing rows again', async () => {
  const draw = vi.fn((row: { id: string }) => row.id)
  const press = vi.fn()
  const groups = [{ id: 'cables', header: 'Cables', rows, footer: 'Add a cable' }]
  render(<GroupedList label="Gear" groups={groups} renderRow={draw} onRowKeyDown={press} />)
  expect(screen.queryByText('cable 299')).toBeNull()
  expect(screen.getByText('Add a cable')).toBeVisible() // whoever types there loses nothing by scrolling
  const drawn = draw.mock.calls.length
  await userEvent.tab()
  await userEvent.keyboard('{ArrowDown}{ArrowDown}{ArrowUp} ')
  expect(document.activeElement).toHaveTextContent('cable 1')
  expect(press).toHaveBeenCalledWith(expect.objectContaining({ key: ' ' }), rows[1])
  expect(draw).toHaveBeenCalledTimes(drawn)

  // Scrolled away from there, Tab leads to a row in sight.
  vi.stubGlobal('scrollY', 34 * 200)
  fireEvent.scroll(window)
  act(() => (document.activeElement as HTMLElement).blur())
  await userEvent.tab()
  expect(document.activeElement).toHaveTextContent(/^cable 2\d\d$/)
})
