import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { createProject, updateProject } from '@/core/projects'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import ProviderPickups from './ProviderPickups'

it('asks nobody for an appointment with themselves, also once they have signed out', async () => {
  const { id } = createProject({ name: 'Kaltes Ufer' })
  const own = { id: 'o', type: 'owned_user', ownerUid: 'mira', ownerName: 'Mira Lind' }
  const rented = { id: 'r', type: 'rental', rentalHouseIds: ['halde'], _sourceLabel: 'Halde Optik' }
  const items = [own, rented].map((provider) => ({
    id: provider.id,
    name: 'Battery',
    quantity: 1,
    providerAssignments: [provider],
  }))
  updateProject(id, (project) => ({
    ...project,
    ownerUid: 'mira',
    categories: [{ id: 'c', name: 'Power', items }],
  }))
  render(
    <MemoryRouter>
      <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
        <ProviderPickups projectId={id} />
      </appContexts.auth>
    </MemoryRouter>,
  )
  expect(await screen.findByText('Halde Optik')).toBeDefined()
  expect(screen.queryByText('Owned')).toBeNull()
})
