import { fireEvent, render, screen } from '@testing-library/react'
import { MemoryRouter } from 'react-router'
import { afterEach, beforeEach, expect, it, vi } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import type { InsurancePolicy } from '@/data/insurance'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import InsuranceTab from './InsuranceTab'

const devices = { stockDeviceLibrary: [] }

beforeEach(() => void vi.useFakeTimers({ now: new Date(2026, 2, 15, 12) }))
afterEach(() => void vi.useRealTimers())

it('judges by the shooting day from which somebody came, and says so until they ask for all gear', () => {
  const items = [{ id: 'r', name: 'Drone', quantity: 1, _ownedGearId: 'drone' }]
  replaceAppState({
    ...getAppState(),
    projects: [
      { id: 'p', name: 'Kaltes Ufer', temporaryGear: [], categories: [{ id: 'c', name: '', items }] },
    ],
    ownedGear: [
      {
        id: 'drone',
        label: 'Drone',
        replacement_value: 900,
        insurance_policies: [{ expiry_date: '2026-06-30' } as InsurancePolicy],
      },
    ],
  })
  render(
    <MemoryRouter initialEntries={['/project/p?tab=insurance&day=2026-07-01']}>
      <appContexts.devices value={devices as unknown as DevicesSlice}>
        <InsuranceTab projectId="p" />
      </appContexts.devices>
    </MemoryRouter>,
  )
  const shown = () => screen.getAllByRole('listitem').map(({ textContent }) => textContent)
  expect(shown()).toEqual(['1× DroneExpired900'])
  fireEvent.click(screen.getByText('Show all gear'))
  expect(shown()).toEqual(['1× DroneInsured900'])
})

it('says nothing of values before the catalogue is there', () => {
  const items = [{ id: 'r', name: 'Drone', quantity: 1, providerAssignments: [{ id: 'a', type: 'rental' }] }]
  const projects = [{ id: 'p', name: '', temporaryGear: [], categories: [{ id: 'c', name: '', items }] }]
  replaceAppState({ ...getAppState(), projects } as ReturnType<typeof getAppState>)
  const missing = (catalogLoading: boolean) => {
    const { unmount } = render(
      <MemoryRouter>
        <appContexts.devices value={{ ...devices, catalogLoading } as unknown as DevicesSlice}>
          <InsuranceTab projectId="p" />
        </appContexts.devices>
      </MemoryRouter>,
    )
    const found = screen.queryAllByText('Value is missing').length
    unmount()
    return found
  }
  expect([missing(true), missing(false)]).toEqual([0, 1])
})

it('offers the rate for all projects for what gear costs, and not for its estimated value', () => {
  const rateFields = (rental: object) => {
    replaceAppState({
      ...getAppState(),
      preferences: { insuranceRatePercent: 5 },
      projects: [
        {
          id: 'p',
          name: '',
          temporaryGear: [],
          categories: [],
          settings: { insuranceSettings: { rental: { enabled: true, ...rental } } },
        },
      ],
    } as unknown as ReturnType<typeof getAppState>)
    const { unmount } = render(
      <MemoryRouter>
        <appContexts.devices value={devices as unknown as DevicesSlice}>
          <InsuranceTab projectId="p" />
        </appContexts.devices>
      </MemoryRouter>,
    )
    const shown = screen.getAllByLabelText('Rate').map((field) => field.getAttribute('placeholder'))
    const canSpread = !!screen.queryByText('Use in all projects without a rate')
    unmount()
    return [...shown, canSpread]
  }
  expect(rateFields({ ratePercent: 2 })).toEqual(['5', '5', true])
  expect(rateFields({ ratePercent: 2, estimatedValue: 9000 })).toEqual(['5', '–', false])
})
