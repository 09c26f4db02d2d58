import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { getAppState, replaceAppState } from '@/core/state'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { DevicePickerModal } from '.'

const stock = [
  { id: 'cam', name: 'Cam One', brand: 'Maker', category: 'cameras' },
  { id: 'mon', name: 'Maker Cine 7', brand: 'Maker', category: 'monitors' },
  { id: 'arm', name: 'Arm 7 inch', category: 'accessories', subcategory: 'rigging' },
]

it('takes several devices with their quantities by keys alone, own gear first', async () => {
  replaceAppState({
    ...getAppState(),
    ownedGear: [
      { id: 'o1', name: 'Maker cine 7', quantity: 3 },
      { id: 'o2', name: 'Old dolly' },
    ],
  })
  const onPick = vi.fn()
  render(
    <appContexts.devices
      value={{ stockDeviceLibrary: stock, catalogLoading: false } as unknown as DevicesSlice}
    >
      <DevicePickerModal onPick={onPick} onClose={() => {}} />
    </appContexts.devices>,
  )
  const names = () => screen.getAllByRole('row').map(({ textContent }) => textContent)
  expect(names()).toEqual([
    'Own gear2',
    'Maker Cine 73 owned',
    'Old dolly1 owned',
    'Cameras1',
    'Maker Cam One',
    'Rigging1',
    'Arm 7 inch',
  ])

  await userEvent.keyboard('7')
  expect(names()[0]).toContain('Maker Cine 7')
  // Enter takes a device and marks the text, so that the next name replaces it.
  await userEvent.keyboard('{Enter}dolly{Enter}')
  const quantity = screen.getByRole('spinbutton', { name: 'Quantity of Old dolly' })
  await userEvent.type(quantity, '{ArrowUp}')
  await userEvent.keyboard('{Control>}{Enter}{/Control}')
  expect(onPick).toHaveBeenCalledWith([
    expect.objectContaining({ id: 'mon', name: 'Maker Cine 7', device_library_item_id: 'mon', quantity: 1 }),
    expect.objectContaining({ id: 'o2', name: 'Old dolly', device_library_item_id: '', quantity: 2 }),
  ])
})
