import { renderHook } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord } from '@/core/records'
import { getAppState, replaceAppState } from '@/core/state'
import { projects } from '@/data/records/projects'
import { userRentalHouses } from '@/data/records/userRentalHouses'
import { useHouseColors } from './useHouseColors'

vi.mock('@/core/collab', async (original) => ({
  ...(await original<object>()),
  useProjectAccess: () => ({ canEdit: true, isOwner: false }),
}))

it('leaves the color of a house that everybody has under one id to the owner of a shared project', () => {
  const supplier = (id: string) => ({
    id,
    type: 'rental',
    rentalHouseIds: [id],
    color: 'red',
    isOwnColor: true,
  })
  const suppliers = [supplier('directory:kranich-berlin'), supplier('house-of-mine')]
  const items = [{ id: 'r', name: 'Lens', quantity: 2, providerAssignments: suppliers }]
  replaceAppState(getAppState())
  addRecord(projects, {
    id: 'p',
    name: 'Kaltes Ufer',
    temporaryGear: [],
    categories: [{ id: 'c', name: 'Lenses', items }],
  } as never)
  for (const { id } of suppliers)
    addRecord(userRentalHouses, { id, name: id, color: 'blue', isUserCreated: true, is_global: false })
  renderHook(() => useHouseColors('p'))
  const shown = getRecord(projects, 'p')?.categories[0]?.items[0]?.providerAssignments
  expect(shown?.map(({ color }) => color)).toEqual(['red', 'blue'])
})
