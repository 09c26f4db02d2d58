import { act, renderHook } from '@testing-library/react'
import type { PropsWithChildren } from 'react'
import { expect, it } from 'vitest'
import { createProject, findProject, updateProject } from '@/core/projects'
import { addRecord } from '@/core/records'
import { addRentalHouse } from '@/core/rental-houses'
import { ownedGear } from '@/data/records/ownedGear'
import { type AuthSlice, appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { useTableImport } from './useTableImport'

const wrapper = ({ children }: PropsWithChildren) => (
  <appContexts.auth value={{ auth: { user: { uid: 'mira' } } } as AuthSlice}>
    <appContexts.devices value={{ stockDeviceLibrary: [] } as unknown as DevicesSlice}>
      {children}
    </appContexts.devices>
  </appContexts.auth>
)

it('knows what is on the list already, also for one day alone', async () => {
  const { id } = createProject({ name: 'Ufer' })
  const row = (name: string) => ({ id: name, name, quantity: 1 })
  updateProject(id, (project) => ({
    ...project,
    categories: [{ id: 'c', name: 'Grip', items: [row('Dolly')] }],
    temporaryGear: [{ id: 't', name: 'Grip', items: [row('Crane')] }],
  }))
  const { result } = renderHook(() => useTableImport(id), { wrapper })
  await act(() => result.current.read('Category;Item Name\nGrip;Dolly\nGrip (8.1.2027);Crane\nGrip;Jib'))
  expect(result.current).toMatchObject({ count: 3, knownCount: 2 })
})

it('shows on which card the rows will stand, and not the categories of the table', async () => {
  const { id } = createProject({ name: 'Ufer' })
  updateProject(id, (project) => ({
    ...project,
    temporaryGear: [{ id: 't', name: 'Crane day', items: [] }],
  }))
  const { result } = renderHook(() => useTableImport(id, 't'), { wrapper })
  await act(() => result.current.read('Category;Item Name\nGrip;Dolly\n;Jib'))
  const shown = result.current.groups.map(([name, items]) => [name, items.length])
  expect(shown).toEqual([['Crane day', 2]])
})

it('offers the starred rental house first where the table names none', () => {
  for (const [name, favorite] of [
    ['Halde', false],
    ['Kranich', true],
  ] as const)
    addRentalHouse({ name, favorite })
  const { id } = createProject({ name: 'Ufer' })
  const { result } = renderHook(() => useTableImport(id), { wrapper })
  expect(result.current.suppliers.slice(0, 2)).toEqual(['Kranich', 'Halde'])
})

it('says whose the gear is that a table calls owned, and which item of the register', async () => {
  const { id } = createProject({ name: 'Ufer' })
  addRecord(ownedGear, { id: 'lens', label: 'Velden 50' })
  const { result } = renderHook(() => useTableImport(id), { wrapper })
  await act(() => result.current.read('Item Name;Quantity;Provider\nVelden 50;1;Owned\nTape;3;Owned'))
  act(() => result.current.add())
  const rows = findProject(id)?.categories.flatMap(({ items }) => items)
  const owned = { type: 'owned_user', ownerUid: 'mira' }
  expect(rows).toMatchObject([
    { name: 'Velden 50', providerAssignments: [{ ...owned, quantity: 1, ownedGearItemId: 'lens' }] },
    { name: 'Tape', providerAssignments: [{ ...owned, quantity: 3 }] },
  ])
})
