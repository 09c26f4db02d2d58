/*
 * Drives `GearPicker` as a user would, on gear and projects written into the app state beforehand.
 * The first test follows a choice from the list through the question about worn gear to `onPick`;
 * the second searches by asset tag. The state must be replaced before `render`, so that the first
 * drawing already finds the gear.
 */
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { GearPicker } from '.'

it('offers free units only, not what is out of service, and asks about worn gear', async () => {
  const part = { id: 'p', name: 'V-Mount', quantity: 2, photos: [], owned_gear_id: 'battery' }
  replaceAppState({
    ...getAppState(),
    ownedGear: [
      { id: 'camera', label: 'Tarn K6', components: [part], condition: 'fair' },
      { id: 'battery', label: 'V-Mount', quantity: 5 },
      { id: 'broken', label: 'Velden 85', condition: 'out-of-service' },
    ],
    projects: [
      {
        id: 'p',
        name: 'Kaltes Ufer',
        temporaryGear: [],
        shootSchedule: {
          prepPeriods: [],
          shootingPeriods: [{ start: '2026-03-10', end: '2026-03-12' }],
          returnDays: [],
        },
        categories: [
          { id: 'c', name: '', items: [{ id: 'r', name: '', quantity: 2, _ownedGearId: 'battery' }] },
        ],
      },
    ],
  })
  const onPick = vi.fn()
  render(
    <appContexts.devices value={{ stockDeviceLibrary: [], catalogLoading: false } as unknown as DevicesSlice}>
      <GearPicker periods={[{ start: '2026-03-12', end: '2026-03-20' }]} onPick={onPick} onClose={() => {}} />
    </appContexts.devices>,
  )
  const battery = screen.getByRole('row', { name: /V-Mount/ })
  // Of 5 batteries 2 are parts of the camera, which leaves 3. The project has 2 of them until 12
  // March, the day on which the wanted period begins, so 1 is free.
  expect(battery).toHaveTextContent('1 of 3 free')
  await userEvent.click(screen.getByRole('row', { name: /Velden 85/ }))
  // Gear out of service has a limit of 0, so pressing its row chooses nothing.
  expect(screen.getByRole('button', { name: 'Add' })).toBeDisabled()
  await userEvent.click(battery)
  await userEvent.click(screen.getByRole('row', { name: /Tarn K6/ }))
  await userEvent.click(screen.getByRole('button', { name: 'Add' }))
  // The camera is only fair, so the whole choice waits for the answer, the battery included.
  expect(onPick).not.toHaveBeenCalled()
  await userEvent.click(screen.getByRole('button', { name: 'Take it along' }))
  // The gear arrives in the order of the presses, not in that of the list.
  expect(onPick.mock.calls[0]?.[0]).toMatchObject([
    { kind: 'item', item: { id: 'battery' }, quantity: 1 },
    { kind: 'item', item: { id: 'camera' }, quantity: 1 },
  ])
})

it('finds what somebody holds in their hands by its asset tag', async () => {
  replaceAppState({
    ...getAppState(),
    ownedGear: [
      { id: 'one', label: 'Velden 35', asset_tag: 'KV-0042' },
      { id: 'other', label: 'Velden 50', asset_tag: 'KV-0117' },
    ],
  })
  render(
    <appContexts.devices value={{ stockDeviceLibrary: [], catalogLoading: false } as unknown as DevicesSlice}>
      <GearPicker onPick={() => {}} onClose={() => {}} />
    </appContexts.devices>,
  )
  await userEvent.type(screen.getByRole('combobox'), 'kv-0042')
  // The list follows the settled query, which lags behind the typing. Waiting for the other lens
  // to go proves that the search has run; the wanted row was there before it, too.
  await waitFor(() => expect(screen.queryByRole('row', { name: /Velden 50/ })).toBeNull())
  expect(screen.getByRole('row', { name: /Velden 35/ })).toBeVisible()
})
