/*
 * Renders the whole shop with its real products and checks that search and group narrow the list
 * together, and that one button undoes both.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { Shop } from './Shop'

it('finds a product by its name within the chosen kind, and leads back from nothing to all', () => {
  const cart = { items: [], count: 0 } as never
  render(
    <MemoryRouter>
      <Shop cart={cart} isCartOpen={false} isUnpaid={false} onCheckout={() => {}} />
    </MemoryRouter>,
  )
  // `queryAllByRole` returns an empty list where `getAllByRole` would throw.
  const shown = () => screen.queryAllByRole('listitem').length
  // Counted before the search, so the test holds when products are added.
  const all = shown()
  const search = (value: string) => fireEvent.change(screen.getByRole('searchbox'), { target: { value } })
  search('lanyard')
  expect(shown()).toBe(1)
  fireEvent.click(screen.getByText('Cables'))
  expect(screen.getByText('Nothing found for “lanyard”')).toBeVisible()
  fireEvent.click(screen.getByText('Show all products'))
  expect(shown()).toBe(all)
})
