import { fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { useCatalogueAccess } from '@/core/rental-houses/useCatalogueAccess'
import { needBackendClient } from '@/data/backendClient'
import type { UserRentalHouse } from '@/data/records/userRentalHouses'
import { buildSelfHouse } from '@/data/rental-houses'
import { CatalogueLink } from './CatalogueLink'

vi.mock('@/data/backendClient')
vi.mock('@/data/auth', async (load) => ({
  ...(await load<typeof import('@/data/auth')>()),
  useCurrentUid: () => 'u',
}))

const house = buildSelfHouse({ uid: 'u' }) as UserRentalHouse

function Link() {
  return <CatalogueLink access={useCatalogueAccess(house)} />
}

it('shows the link as it is now, where another device has just ended the one that was shown before', async () => {
  let slug: string | null = 'gear'
  const row = () => ({ house_id: house.id, token: 'long', slug, public_enabled: true })
  const from = () => ({ select: () => ({ throwOnError: async () => ({ data: [row()] }) }) })
  vi.mocked(needBackendClient).mockResolvedValue({ from } as never)
  const { unmount } = render(<Link />)
  expect(await screen.findByRole('link', { name: /\/rh\/gear$/ })).toBeVisible()
  unmount()
  slug = null
  render(<Link />)
  expect(await screen.findByRole('link', { name: /\/rh\/long$/ })).toBeVisible()
})

it('replaces the link that is hard to guess, and leaves the one with the name', async () => {
  const row = { house_id: house.id, token: 'long', slug: 'gear', public_enabled: true }
  const from = () => ({ select: () => ({ throwOnError: async () => ({ data: [row] }) }) })
  const rpc = vi.fn(() => ({ throwOnError: async () => ({ data: 'longer' }) }))
  vi.mocked(needBackendClient).mockResolvedValue({ from, rpc } as never)
  render(<Link />)
  const named = await screen.findByRole('link', { name: /\/rh\/gear$/ })
  fireEvent.click(screen.getByRole('button', { name: 'New link' }))
  const question = screen.getByRole('alertdialog')
  expect(question.textContent).toContain('/rh/long stops working')
  fireEvent.click(within(question).getByRole('button', { name: 'New link' }))
  await waitFor(() => expect(rpc).toHaveBeenCalledWith('renew_rental_catalog_link', { house: house.id }))
  expect(named).toBeVisible()
})
