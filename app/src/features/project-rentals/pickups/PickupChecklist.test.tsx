import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { createProject, updateProject } from '@/core/projects'
import PickupChecklist from './PickupChecklist'

it('finishes a pickup of which only a part was there, and tells the house what is missing', async () => {
  const { id } = createProject({ name: 'Kaltes Ufer' })
  const rented = { id: 'r', type: 'rental', quantity: 2, rentalHouseIds: ['halde'] }
  const battery = { id: 'b', name: 'Battery', quantity: 2, providerAssignments: [rented] }
  updateProject(id, (project) => ({
    ...project,
    categories: [{ id: 'c', name: 'Power', items: [battery] }],
  }))
  const onFinish = vi.fn()
  const { click } = userEvent.setup()
  const house = { houseId: 'halde', houseName: 'Halde Optik', email: '' }
  render(<PickupChecklist projectId={id} {...house} onFinish={onFinish} onClose={vi.fn()} />)
  await click(screen.getByRole('button', { name: /^2.*Battery/ }))
  await click(screen.getByRole('button', { name: 'One less of Battery is here' }))
  expect(screen.getByRole('button', { name: 'Tell the house: 1 missing' })).toBeDefined()
  await click(screen.getByRole('button', { name: 'Finish pickup' }))
  expect(onFinish).toHaveBeenCalled()
})

it('names the days of gear that comes for some days only, on cards of one name', async () => {
  const { id } = createProject({ name: 'Kaltes Ufer' })
  const cardOf = (day: string) => ({
    id: day,
    name: 'Drone',
    startDate: day,
    endDate: day,
    items: [
      {
        id: `drone ${day}`,
        name: 'Skerra',
        quantity: 1,
        providerAssignments: [{ id: 'r', type: 'rental', rentalHouseIds: ['halde'] }],
      },
    ],
  })
  updateProject(id, (project) => ({ ...project, temporaryGear: ['2027-01-14', '2027-01-20'].map(cardOf) }))
  const house = { houseId: 'halde', houseName: 'Halde Optik', email: '' }
  render(<PickupChecklist projectId={id} {...house} onFinish={vi.fn()} onClose={vi.fn()} />)
  expect(screen.getByText('0 of 1 · 14.1.2027')).toBeDefined()
  expect(screen.getByText('0 of 1 · 20.1.2027')).toBeDefined()
})
