import { render, screen, within } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { createProject, findProject } from '@/core/projects'
import { normalizeProjectFields } from '@/data/normalizers'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import ProjectRequirementsTab from './ProjectRequirementsTab'

const deviceCatalog = {
  cameras: { Body: { brand: 'ARRI', sensorModes: [{ name: '4K', resolution: '4096x2304' }] } },
  lenses: { 'ARRI Prime 50mm': { brand: 'ARRI' } },
  carts: { Voyager: { id: 'voyager' } },
  filterOptions: { ND: { grades: ['0.3', '0.6'] } },
}
const devices = { deviceCatalog, deviceLibrary: { items: [] }, catalogLoading: false }

const wrapper = ({ children }: { children: ReactNode }) => (
  <MemoryRouter>
    <appContexts.devices value={devices as unknown as DevicesSlice}>{children}</appContexts.devices>
  </MemoryRouter>
)

const choose = async (field: string | RegExp, option: string) => {
  await userEvent.click(screen.getByRole('combobox', { name: field }))
  await userEvent.click(await screen.findByRole('option', { name: option }))
}
const check = (name: string | RegExp) => userEvent.click(screen.getByRole('checkbox', { name }))
const press = (name: string | RegExp) => userEvent.click(screen.getByRole('button', { name }))

it('stores what the next start keeps', async () => {
  const { id } = createProject({ name: 'Nordlicht' })
  render(<ProjectRequirementsTab projectId={id} />, { wrapper })
  await check('16:9')
  await press('Add vehicle')
  await userEvent.type(screen.getByRole('textbox', { name: 'Driver' }), 'Ida')
  await press('Add cart')
  await userEvent.type(screen.getByRole('textbox', { name: /On it/ }), 'A Cam\n\nFilters ')

  await press('Add Camera Package')
  expect(screen.getByRole('tab', { selected: true })).toHaveTextContent('Cam B')
  await check('Handheld')
  await check('Onboard Clean Feed')
  await check(/LOG out/)
  await userEvent.click(screen.getByRole('switch', { name: 'Slow motion' }))
  await choose('Vest', 'Easyrig Minimax Vest')
  await choose('Spreader', 'No spreader')
  await choose('Camera, button 1', 'Zebra')
  await press('Add filter')
  await choose('Type', 'ND')
  await check('0.6')

  const stored = findProject(id)
  expect(stored?.cartsAccessories).toMatchObject([{ contents: ['A Cam', 'Filters'] }])
  expect(stored?.projectRequirements).toMatchObject({
    vehicles: [{ driver: 'Ida' }],
    transportation: { cars: [{ driver: 'Ida' }] },
  })
  const second = stored?.settings?.cameraPackages?.[1]
  expect(second).toMatchObject({
    cameraSupportSystem: { vest: 'Easyrig Minimax Vest', vestSize: 'One Size' },
    monitoring: { surfaces: ['onboard'], onboard: { logOut: { enabled: true, lutLocation: 'onboard' } } },
  })
  const loaded = normalizeProjectFields({ ...stored })
  expect(loaded).toMatchObject({ ...stored })
})

it('shows everything and changes nothing for those who may look only', async () => {
  const { id } = createProject({ name: 'Nordlicht' })
  render(<ProjectRequirementsTab projectId={id} isReadOnly />, { wrapper })
  const before = findProject(id)
  await check('16:9')
  await press('Add vehicle')
  expect(screen.queryByRole('button', { name: 'Add Camera Package' })).toBeNull()
  expect(within(screen.getByRole('tabpanel')).getByRole('checkbox', { name: '16:9' })).toBeDisabled()
  expect(findProject(id)).toBe(before)
})
