import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { type AuthSlice, appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { GearToProjects } from './GearToProjects'

it('says so before an item comes onto the gear list that has it already', () => {
  const lens = { id: 'lens', label: 'Velden 35' }
  const row = { id: 'r', name: 'Velden 35', quantity: 1, _ownedGearId: 'lens' }
  replaceAppState({
    ...getAppState(),
    ownedGear: [lens],
    projects: [
      {
        id: 'p',
        name: 'Kaltes Ufer',
        temporaryGear: [],
        shootSchedule: {
          prepPeriods: [],
          shootingPeriods: [{ start: '2027-03-10', end: '' }],
          returnDays: [],
        },
        categories: [{ id: 'c', name: 'Lenses', items: [row] }],
      },
    ],
  })
  const item = {
    ...lens,
    __title: 'Velden 35',
    __category: 'lenses',
    __partUnits: 0,
  } as unknown as ListedGear
  render(
    <MemoryRouter>
      <appContexts.auth value={{ auth: { user: null } } as unknown as AuthSlice}>
        <appContexts.devices value={{ stockDeviceLibrary: [] } as unknown as DevicesSlice}>
          <GearToProjects items={[item]} onClose={() => {}} />
        </appContexts.devices>
      </appContexts.auth>
    </MemoryRouter>,
  )
  expect(screen.getByText(/Velden 35 \(0 of 1 free\)/)).toBeVisible()
})
