import { render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { type AuthSlice, appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import type { ListedGear } from '@/shared/hooks/device/useListedGear'
import { GearToProjects } from './GearToProjects'

const row = { id: 'r', name: 'Velden 35', quantity: 1, _ownedGearId: 'lens' }
const shoot = { prepPeriods: [], shootingPeriods: [{ start: '2027-03-10', end: '' }], returnDays: [] }

it.each([
  [
    'that has it already',
    { items: [row], shootSchedule: shoot },
    {},
    /on these days: Velden 35 \(0 of 1 free\)/,
  ],
  ['that has it already and no days yet', { items: [row] }, {}, /free: Velden 35 \(0 of 1 free\)/],
  [
    'without its units that are parts of others',
    { items: [], shootSchedule: shoot },
    { quantity: 5, __partUnits: 1 },
    null,
  ],
])(
  'says what is missing before an item comes onto a gear list %s',
  (_, { items, ...dates }, units, warning) => {
    const lens = { id: 'lens', label: 'Velden 35' }
    replaceAppState({
      ...getAppState(),
      ownedGear: [lens],
      projects: [
        {
          id: 'p',
          name: 'Kaltes Ufer',
          temporaryGear: [],
          categories: [{ id: 'c', name: 'Lenses', items }],
          ...dates,
        },
      ],
    })
    const item = {
      ...lens,
      __title: 'Velden 35',
      __category: 'lenses',
      __partUnits: 0,
      ...units,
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
    if (warning) expect(screen.getByText(warning)).toBeVisible()
    else expect(screen.queryByText(/Velden 35 \(/)).toBeNull()
  },
)
