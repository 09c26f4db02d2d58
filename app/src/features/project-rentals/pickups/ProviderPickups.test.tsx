import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { createProject, updateProject } from '@/core/projects'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import { toastStore } from '@/shared/services/showToast'
import ProviderPickups from './ProviderPickups'

const renderSignedOut = (projectId: string) =>
  render(
    <MemoryRouter>
      <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
        <ProviderPickups projectId={projectId} />
      </appContexts.auth>
    </MemoryRouter>,
  )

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
  renderSignedOut(id)
  expect(await screen.findByText('Halde Optik')).toBeDefined()
  expect(screen.queryByText('Owned')).toBeNull()
})

it('says what a house still has to hand over that joined the list after the pickup', async () => {
  const { id } = createProject({ name: 'Kaltes Ufer' })
  const rented = { id: 'r', type: 'rental', rentalHouseIds: ['halde'], _sourceLabel: 'Halde Optik' }
  const items = ['Body', 'Spare body'].map((name) => ({
    id: name,
    name,
    quantity: 1,
    providerAssignments: [rented],
  }))
  const show = (pickedUp: string[]) => {
    updateProject(id, (project) => ({
      ...project,
      categories: [{ id: 'c', name: 'Camera', items }],
      houseOrders: { halde: { steps: [{ id: 's', status: 'picked_up', at: '2027-01-02T10:00:00Z' }] } },
      pickupLists: { halde: { items: pickedUp.map((name) => ({ id: `${name}:r`, name, here: 1 })) } },
    }))
    return renderSignedOut(id)
  }
  const { unmount } = show(['Body'])
  expect(await screen.findByText('1 item not picked up')).toBeVisible()
  unmount()
  show([])
  expect(await screen.findByText('Halde Optik')).toBeVisible()
  expect(screen.queryByText(/not picked up/)).toBeNull()
})

it('offers to approve gear that is reserved by its agreed pickup, as nobody was asked before', async () => {
  const { id } = createProject({ name: 'Kaltes Ufer' })
  const rented = { id: 'r', type: 'rental', rentalHouseIds: ['halde'], _sourceLabel: 'Halde Optik' }
  const body = { id: 'b', name: 'Body', quantity: 1, providerAssignments: [rented] }
  updateProject(id, (project) => ({
    ...project,
    categories: [{ id: 'c', name: 'Camera', items: [body] }],
    providerPickupAppointments: { halde: { pickupAt: '2027-01-10T08:00' } },
  }))
  renderSignedOut(id)
  fireEvent.click(await screen.findByRole('button', { name: 'Set to reserved' }))
  expect(toastStore.getState().at(-1)?.action?.label).toBe('Approve 1 item')
})
