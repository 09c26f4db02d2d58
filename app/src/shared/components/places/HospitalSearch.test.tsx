/*
 * Checks the hospital search from the button to the chosen text, with the service replaced by a
 * mock, and that it stays shut without a location.
 */
import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { expect, it, vi } from 'vitest'
import { resolveShootLocation } from '@/data/location'
import { HospitalSearch } from './HospitalSearch'

const found = { address: 'Deich 4, Wittsand', phone: '04834 1', hasEmergencyRoom: true, distance: 3.42 }
/**
 * `vi.mock` is moved above the other code of the module, so the function that it uses has to be
 * hoisted as well.
 */
const findHospitals = vi.hoisted(() => vi.fn())
vi.mock('@/data/location/services/findHospitals', () => ({ findHospitals }))

it('takes over the hospital that somebody chooses, and asks nothing before they want to know', async () => {
  findHospitals.mockResolvedValue([{ ...found, name: 'Klinik' }])
  const choose = vi.fn()
  const master = { id: 'slip', address: 'Am Außentief 4', coordinates: '54.12, 8.9' }
  // The cabin has an address but no coordinates of its own. The search has to ask for "Wittsand",
  // not for the point of the location above it.
  const elsewhere = { id: 'cabin', parentId: 'slip', address: 'Wittsand' }
  render(<HospitalSearch location={resolveShootLocation('cabin', [master, elsewhere])} onChoose={choose} />)
  expect(findHospitals).not.toHaveBeenCalled()
  await userEvent.click(screen.getByRole('button', { name: 'Find hospitals nearby' }))
  await userEvent.click(await screen.findByRole('button', { name: /Klinik 3.4 km Emergency room/ }))
  expect(findHospitals).toHaveBeenCalledWith('Wittsand')
  expect(choose).toHaveBeenCalledWith('Klinik, Deich 4, Wittsand, 04834 1')
})

it('asks for an address where a location has none', async () => {
  render(<HospitalSearch location={null} onChoose={() => {}} />)
  const button = screen.getByRole('button', { name: 'Find hospitals nearby' })
  // The button is marked by `aria-disabled` and can still be clicked, hence the click that must
  // open nothing.
  expect(button).toHaveAttribute('aria-disabled', 'true')
  await userEvent.click(button)
  expect(screen.queryByRole('dialog')).toBeNull()
})
