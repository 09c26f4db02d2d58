import { act, renderHook } from '@testing-library/react'
import type { ReactNode } from 'react'
import { expect, it } from 'vitest'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { usePowerCalculatorState } from './usePowerCalculatorState'

const deviceCatalog = {
  cameras: { Body: { powerDrawWatts: 50 } },
  monitors: { Small: { powerDrawWatts: 10 }, Large: { powerDrawWatts: 30, notes: 'An estimate' }, Old: {} },
  batteries: { Brick: { capacity: 120, mount_type: 'V-Mount', pinA: 10, dtapA: 5 } },
}
const wrapper = ({ children }: { children: ReactNode }) => (
  <appContexts.devices value={{ deviceCatalog } as unknown as DevicesSlice}>{children}</appContexts.devices>
)

it('counts every device on the battery, also those that a camera package has no place for', () => {
  const { result } = renderHook(usePowerCalculatorState, { wrapper })
  const add = (device: Parameters<typeof result.current.addDevice>[0]) =>
    act(() => result.current.addDevice(device))
  add({ name: 'Body', field: 'camera' })
  for (const name of ['Small', 'Small', 'Large', 'Old']) add({ name, field: 'monitor' })
  add({ name: 'Heater', watts: 20 })
  act(() => result.current.setBattery({ battery: 'Brick' }))
  expect(result.current.summary).toEqual({ totalWatts: 120, estimatedRuntimeMin: 60, peakDraw: 10 })
  expect(result.current.power).toMatchObject({
    batteriesNeeded: 10,
    dtap: { current: 70 / 12, limit: 5 },
    unknownDraws: ['Old'],
    estimated: ['Large'],
  })
  const heater = result.current.devices.find(({ name }) => name === 'Heater')
  act(() => result.current.removeDevice(heater?.id ?? ''))
  expect(result.current.summary.totalWatts).toBe(100)
})
