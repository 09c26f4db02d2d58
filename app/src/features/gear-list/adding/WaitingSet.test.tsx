/*
 * Checks that the set stays in the address when its notice fails to load while the device is
 * offline.
 */
import { render, screen } from '@testing-library/react'
import { createMemoryRouter, RouterProvider } from 'react-router'
import { expect, it, vi } from 'vitest'
import { WaitingSet } from './WaitingSet'

// The mocked component throws as it renders, with a message like the one browsers give for a
// module they can't fetch.
vi.mock('./ScannedSetNotice', () => ({
  default() {
    throw new TypeError('Failed to fetch dynamically imported module: /notice.js')
  },
}))

it('keeps a scanned set in the address while its notice is not on this device', async () => {
  vi.spyOn(console, 'error').mockReturnValue()
  vi.spyOn(navigator, 'onLine', 'get').mockReturnValue(false)
  const router = createMemoryRouter([{ path: '*', element: <WaitingSet /> }], {
    initialEntries: ['/project/ufer?tab=gear-list&set=kit'],
  })
  render(<RouterProvider router={router} />)
  expect(await screen.findByText(/once you are online again/)).toBeInTheDocument()
  expect(router.state.location.search).toContain('set=kit')
})
