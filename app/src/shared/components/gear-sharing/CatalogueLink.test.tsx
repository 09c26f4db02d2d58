import { render, screen } from '@testing-library/react'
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
