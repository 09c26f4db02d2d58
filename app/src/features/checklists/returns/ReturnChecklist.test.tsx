import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { expect, it, vi } from 'vitest'
import { getRecord } from '@/core/records'
import { getAppState, replaceAppState } from '@/core/state'
import { createDamageReport } from '@/data/damage-reports'
import { type DamageReport, damageReports } from '@/data/records/damageReports'
import { ownedGear } from '@/data/records/ownedGear'
import { type AuthSlice, appContexts } from '@/shared/contexts/appContexts'
import { ReadOnly } from '@/shared/contexts/readOnly'
import type { Project } from '@/types'
import ReturnChecklist from './ReturnChecklist'

const show = ({ isReadOnly = false } = {}) =>
  render(
    <appContexts.auth value={{ auth: { user: null } } as AuthSlice}>
      <appContexts.devices value={{ stockDeviceLibrary: [] } as never}>
        <ReadOnly value={isReadOnly}>
          <ReturnChecklist projectId="p" />
        </ReadOnly>
      </appContexts.devices>
    </appContexts.auth>,
    { wrapper: MemoryRouter },
  )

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
    show({ isReadOnly: true })
    fireEvent.click(await screen.findByRole('button', { name: 'Note condition' }))
    expect(await screen.findByRole('button', { name: 'Save' })).toBeVisible()
  },
)

it('keeps a stolen lens lost while its return is opened again, until somebody ticks it as back', async () => {
  const gear = { id: 'g', name: 'Velden 50', quantity: 1, _ownedGearId: 'lens' }
  const theft = {
    ...createDamageReport({ projectId: 'p' }),
    id: 'theft',
    damage_type: 'stolen',
    status: 'submitted',
    affected_items: ['lens'],
  }
  const project = {
    id: 'p',
    name: 'Ufer',
    categories: [{ id: 'c', name: 'Lenses', items: [gear] }],
    temporaryGear: [],
  }
  replaceAppState({
    ...getAppState(),
    ownedGear: [{ id: 'lens', label: 'Velden 50', status: 'lost' }],
    damageReports: [theft as DamageReport],
    projects: [project as unknown as Project],
  })
  show()
  const press = (name: string | RegExp) => fireEvent.click(screen.getByRole('button', { name }))
  const status = () => getRecord(ownedGear, 'lens')?.status
  press('Missing')
  press('Finalize return')
  press('More')
  fireEvent.click(await screen.findByRole('menuitem', { name: 'Reopen return' }))
  expect(status()).toBe('lost')

  press('OK')
  expect(status()).toBe('lost')
  press('Finalize return')
  expect(status()).toBe('available')
  await vi.waitFor(() => expect(getRecord(damageReports, 'theft')?.status).toBe('voided'))
})
