import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import { ReadOnly } from '@/shared/contexts/readOnly'
import type { Project } from '@/types'
import ReturnChecklist from './ReturnChecklist'

it.each([
  ['', {}],
  [
    ', also where another unit was lost before',
    { quantity: 3, units_apart: [{ id: 'x', since: 'q', count: 1 }] },
  ],
])(
  'lets the owner of missing gear note its condition, though they may only read the project%s',
  async (_, fields) => {
    const gear = {
      id: 'g',
      name: 'Velden 50',
      quantity: 1,
      _ownedGearId: 'lens',
      providerAssignments: [{ id: 'o', type: 'owned_user', ownedGearItemId: 'lens' }],
    }
    const owned = {
      items: [{ id: 'lens', condition: 'missing' }],
      isFinalized: true,
      finalizedAt: '2026-03-01T18:00:00.000Z',
    }
    const project = {
      id: 'p',
      name: 'Ufer',
      categories: [{ id: 'c', name: 'Lenses', items: [gear] }],
      temporaryGear: [],
      returnLists: { owned },
    }
    const ownedGear = [{ id: 'lens', label: 'Velden 50', ...fields }]
    replaceAppState({ ...getAppState(), ownedGear, projects: [project as unknown as Project] })
    render(
      <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
        <appContexts.devices value={{ stockDeviceLibrary: [] } as never}>
          <ReadOnly value={true}>
            <ReturnChecklist projectId="p" />
          </ReadOnly>
        </appContexts.devices>
      </appContexts.auth>,
      { wrapper: MemoryRouter },
    )
    fireEvent.click(await screen.findByRole('button', { name: 'Note condition' }))
    expect(await screen.findByRole('button', { name: 'Save' })).toBeVisible()
  },
)
