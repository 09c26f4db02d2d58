/*
 * Tests the select field together with its real options hook and favourites, on a catalogue of two
 * monitors. `Devices` passes the live device library into the context, so that pressing a star
 * reaches the field again as a changed favourite. Each test sets the library before it renders,
 * since that state is kept outside the components.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import type { ReactNode } from 'react'
import { expect, it, vi } from 'vitest'
import { setDeviceLibrary, useDeviceLibrary } from '@/core/devices'
import { appContexts, type DevicesSlice } from '@/shared/contexts/appContexts'
import { DeviceSelectField, useDeviceOptions } from '.'

const deviceCatalog = {
  monitors: { 'Cine 7': { id: 'cine-7', powerDrawWatts: 16 }, 'Focus 5': { id: 'focus-5' } },
}

function Devices({ children }: { children: ReactNode }) {
  const deviceLibrary = useDeviceLibrary()
  return (
    <appContexts.devices value={{ deviceCatalog, deviceLibrary } as unknown as DevicesSlice}>
      {children}
    </appContexts.devices>
  )
}

function Field({ value, onChange }: { value: string; onChange?: (value: string) => void }) {
  const options = useDeviceOptions('monitors')
  return (
    <DeviceSelectField
      label="Monitor"
      noneLabel="None"
      {...{ value, options }}
      onChange={onChange ?? (() => {})}
    />
  )
}

it('offers favourites first and takes one device or none', async () => {
  setDeviceLibrary({ items: [], favoriteIds: ['focus-5'] })
  const onChange = vi.fn()
  render(<Field value="Cine 7" onChange={onChange} />, { wrapper: Devices })
  await userEvent.click(screen.getByRole('combobox', { name: 'Monitor' }))
  const options = () => screen.getAllByRole('option').map((option) => option.textContent)
  // The name and its detail follow each other without a blank in `textContent`: "Cine 7" and "16
  // W" give "Cine 716 W". "None" is offered because a device is chosen.
  expect(options()).toEqual(['None', 'Focus 5', 'Cine 716 W'])
  await userEvent.click(screen.getByRole('option', { name: /None/ }))
  expect(onChange).toHaveBeenCalledWith('')
})

it('keeps the favourite under its id and forgets the name that an older version kept', async () => {
  // The favourite is stored by name here, while the catalogue's id is `cine-7`; the star must find
  // it all the same.
  setDeviceLibrary({ items: [], favoriteIds: ['Cine 7'] })
  render(<Field value="Cine 7" />, { wrapper: Devices })
  await userEvent.click(screen.getByRole('button', { name: 'Unstar: Cine 7' }))
  await userEvent.click(screen.getByRole('combobox'))
  // The star has a `tabIndex` of -1, so Tab skips it and the arrow key has to reach it.
  await userEvent.keyboard('{End}{ArrowRight}')
  expect(screen.getByRole('button', { name: 'Star: Cine 7' })).toHaveFocus()
  await userEvent.keyboard('{Enter}')
  expect(screen.getByRole('button', { name: 'Unstar: Cine 7' })).toBeVisible()
})
