import { toDay } from '@common/wallTime'
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { addOwnedGear } from '@/core/owned-gear'
import { createSubrental, updateSubrental } from '@/core/rental'
import { agreedTotals } from '@/data/rental'
import { ExtendDialog } from './ExtendDialog'

function endOn(day: string) {
  const field = screen.getByRole('textbox', { name: 'Last day' })
  fireEvent.change(field, { target: { value: day } })
  fireEvent.blur(field)
}

it('says before a rental is extended who counts on its gear by then', () => {
  const [lens] = addOwnedGear([{ label: 'Velden 50' }])
  const today = Math.floor(Date.now() / 86_400_000)
  const rentTo = (renter_name: string, first: number, last: number) =>
    createSubrental({
      renter_name,
      status: 'accepted',
      start_date: toDay(today + first),
      end_date: toDay(today + last),
      items: [{ id: renter_name, gear_id: lens?.id ?? '', quantity: 1 }],
    })
  rentTo('Dora', 5, 6)
  render(<ExtendDialog rental={rentTo('Ben', 2, 4)} onClose={() => {}} />, { wrapper: MemoryRouter })
  expect(screen.queryByText(/Dora/)).toBeNull()
  endOn(toDay(today + 5))
  expect(screen.getByText(/Velden 50, .*: also for Dora/)).toBeInTheDocument()
})

it('says that what is back already is charged for the new days, too', () => {
  const rental = createSubrental({
    status: 'active',
    start_date: '2026-12-28',
    end_date: '2027-01-03',
    items: [{ id: 'lens', price: 60, quantity: 2 }],
  })
  const open = (shown: typeof rental) => {
    const shows = render(<ExtendDialog rental={shown} onClose={() => {}} />, { wrapper: MemoryRouter })
    endOn('2027-01-05')
    return shows
  }
  const { unmount } = open(rental)
  expect(screen.queryByText(/^What is back/)).toBeNull()
  unmount()
  open({ ...rental, returnNotes: [{ id: 'n', finalizedAt: '2027-01-02', coveredQuantities: { lens: 1 } }] })
  expect(screen.getByText(/^What is back/)).toBeInTheDocument()
})

it.each([
  ['an agreed price', 900, 1],
  ['the price of its days', 3000, 0],
])('says that %s ends with the days for which it holds', (_, subtotal, count) => {
  const rental = createSubrental({
    renter_name: 'Ben',
    status: 'active',
    start_date: '2026-11-01',
    end_date: '2026-11-30',
    tax_rate: 0,
    items: [{ id: 'a', name: 'Camera', price: 100, quantity: 1 }],
  })
  const agreed = updateSubrental(rental.id, agreedTotals(subtotal, rental)) ?? rental
  render(<ExtendDialog rental={agreed} onClose={() => {}} />, { wrapper: MemoryRouter })
  const warnings = () => screen.queryAllByText(/^The agreed price holds/)
  expect(warnings()).toHaveLength(0)
  endOn('2026-12-02')
  expect(warnings()).toHaveLength(count)
})
