/*
 * Tests the requirements tab from the outside: each case creates a project, renders the tab, works
 * the form through its visible texts and labels, and then looks at the stored project. The first
 * three cases read through readStored, which also proves that normalizing loses nothing of what
 * the form wrote. The others cover a member who may only look and one who sees no budget. Sections
 * have to be opened before their fields can be used.
 */
import { fireEvent, render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ReactNode } from 'react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { createProject, findProject } from '@/core/projects'
import { getAppState, replaceAppState } from '@/core/state'
import { normalizeProjectFields } from '@/data/normalizers'
import type { SharedProject } from '@/data/records/sharedProjects'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import ProjectRequirementsTab from './ProjectRequirementsTab'

/**
 * Stands for a catalogue that is still loading. An empty one that counted as loaded would make the
 * lens form report an error about missing manufacturers.
 */
const devices = { deviceCatalog: null, deviceLibrary: { items: [] }, catalogLoading: true }

/**
 * The cast is needed because only a few fields of the slice are given.
 */
const wrapper = ({ children }: { children: ReactNode }) => (
  <MemoryRouter>
    <appContexts.devices value={devices as unknown as DevicesSlice}>{children}</appContexts.devices>
  </MemoryRouter>
)

// By text: looking for roles takes seconds in a form of this size.
const press = (text: string) => fireEvent.click(screen.getByText(text))
/**
 * The blur follows the change so that a field which stores its value only when it is left does so
 * too.
 */
const write = (label: string, value: string) => {
  const field = screen.getByLabelText(label)
  fireEvent.change(field, { target: { value } })
  fireEvent.blur(field)
}
/** What is stored, after making sure that the next start keeps all of it. */
function readStored(id: string) {
  const stored = findProject(id)
  // Each stored field has to come through normalizing with its value. Fields that normalizing adds
  // are allowed, because toMatchObject ignores extra properties.
  expect(normalizeProjectFields({ ...stored })).toMatchObject({ ...stored })
  return stored
}

it('keeps what the whole production needs', () => {
  const { id } = createProject({ name: 'Nordlicht' })
  render(<ProjectRequirementsTab projectId={id} />, { wrapper })
  for (const section of ['Delivery', 'Vehicles', 'Carts']) press(section)
  press('16:9')
  press('Add vehicle')
  write('Driver', 'Ida')
  press('Add cart')
  // The empty line and the space at the end are there on purpose: two entries are expected, "A
  // Cam" and "Filters", and no blank third one.
  write('On it, one thing per line', 'A Cam\n\nFilters ')
  // The driver is expected twice, since one vehicle is stored in the list of vehicles and also
  // among the cars of the transportation.
  expect(readStored(id)).toMatchObject({
    cartsAccessories: [{ contents: ['A Cam', 'Filters'] }],
    projectRequirements: {
      cameraSpecs: { aspectRatio: ['16:9'] },
      vehicles: [{ driver: 'Ida' }],
      transportation: { cars: [{ driver: 'Ida' }] },
    },
  })
})

it('lists another cart that is chosen in place of one whose row somebody deleted', async () => {
  // The cart starts out chosen but marked as off the list, which is the state after somebody
  // deleted its row. Choosing another cart has to bring a row back.
  const { id } = createProject({
    name: 'Nordlicht',
    cartsAccessories: [{ id: 'k', deviceName: 'Small cart', _isOffList: true }],
  })
  const carts = { 'Small cart': {}, 'Large cart': {} }
  const known = { ...devices, deviceCatalog: { carts } } as unknown as DevicesSlice
  // The inner provider is nearer to the tab than the one of the wrapper, so its catalogue with two
  // carts wins.
  render(
    <appContexts.devices value={known}>
      <ProjectRequirementsTab projectId={id} />
    </appContexts.devices>,
    { wrapper },
  )
  press('Carts')
  await userEvent.click(screen.getByLabelText('Cart'))
  await userEvent.click(await screen.findByText('Large cart'))
  // Arrays have to match in length here, so this also rules out a second category and a leftover
  // row for the small cart.
  expect(readStored(id)?.categories).toMatchObject([{ name: 'Carts', items: [{ name: 'Large cart' }] }])
})

it('keeps what a new camera needs', async () => {
  const { id } = createProject({ name: 'Nordlicht' })
  render(<ProjectRequirementsTab projectId={id} />, { wrapper })
  press('Add Camera Package')
  // Adding a camera must also open it; otherwise the steps below would not reach its form.
  expect(screen.getByText('Cam B').closest('[role="tab"]')).toHaveAttribute('aria-selected', 'true')
  for (const section of ['Recording', 'Monitoring', 'Rigging', 'Camera support']) press(section)
  press('Handheld')
  // This press alone puts the onboard surface in use, which the expected surfaces below rely on.
  press('Onboard Clean Feed')
  press('LOG out (Lut in Onboard)')
  fireEvent.click(screen.getByLabelText('Slow motion', { selector: '[role="switch"]' }))
  await userEvent.click(screen.getByLabelText('Vest'))
  await userEvent.click(await screen.findByText('Easyrig Minimax Vest'))
  // Index 1 is the package just added, behind the one the project starts with. No step of the test
  // picks a vest size, so "One Size" has to come with the choice of the vest.
  expect(readStored(id)?.settings?.cameraPackages?.[1]).toMatchObject({
    rigging: { scenarios: ['Handheld'] },
    slowMotion: { enabled: true },
    cameraSupportSystem: { vest: 'Easyrig Minimax Vest', vestSize: 'One Size' },
    monitoring: { surfaces: ['onboard'], onboard: { logOut: { enabled: true, lutLocation: 'onboard' } } },
  })
})

it('shows everything and changes nothing for those who may look only', async () => {
  const { id } = createProject({ name: 'Nordlicht' })
  render(<ProjectRequirementsTab projectId={id} isReadOnly />, { wrapper })
  const before = findProject(id)
  for (const section of ['Delivery', 'Vehicles']) press(section)
  await userEvent.click(screen.getByText('16:9'))
  await userEvent.click(screen.getByText('Add vehicle'))
  expect(screen.queryByText('Add Camera Package')).toBeNull()
  // Compares by identity, so even a write that stores equal content in a new object would fail the
  // test.
  expect(findProject(id)).toBe(before)
})

it('asks nobody who sees no budget for what a vehicle costs: it would reach none of the others', () => {
  const { id } = createProject({ name: 'Nordlicht' })
  const access = { id, role: 'editor', canViewBudget: false } as SharedProject
  // Set before rendering, so that the tab sees the restricted access from its first render on. The
  // id of the shared entry has to be that of the project.
  replaceAppState({ ...getAppState(), sharedProjects: [access] })
  render(<ProjectRequirementsTab projectId={id} />, { wrapper })
  for (const text of ['Vehicles', 'Add vehicle']) press(text)
  // Proves that the form of the vehicle is open. Without this line the missing rate would prove
  // nothing, as it would be missing from a closed form too.
  expect(screen.getByLabelText('Days')).toBeVisible()
  expect(screen.queryByLabelText('Daily rate')).toBeNull()
})
