/*
 * Checks how address, coordinates and time zone of a place move together once a field is left. The
 * address lookup is replaced by a small table, and a component with state prints the point and
 * zone, which the cases wait for as text.
 */
import { render, screen, waitFor } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import type { ShootLocation } from '@/data/records/project-sections/productionHub'
import { PointFields } from './PointFields'

/**
 * 'Pier' and 'Pier 1' share a point, so going from one to the other counts as a mended slip.
 * 'Praça 2' lies far away, and an address not listed here, such as 'Shed', answers null.
 */
const points: Record<string, { lat: number; lng: number }> = {
  Pier: { lat: 53.5, lng: 10 },
  'Pier 1': { lat: 53.5, lng: 10 },
  'Praça 2': { lat: 38.72, lng: -9.14 },
}
vi.mock('@/data/location/services/geocodeAddress', () => ({
  geocodeAddress: async (address: string) => points[address] ?? null,
}))

/**
 * Merges partial fields into its state as `edit` of usePlaces does, so each change builds on the
 * one before.
 */
function Place({ start }: { start: ShootLocation }) {
  const [location, setLocation] = useState(start)
  return (
    <>
      <PointFields
        location={location}
        onChange={(fields) => setLocation((before) => ({ ...before, ...fields }))}
      />
      <output>{`${location.coordinates} ${location.timezone}`}</output>
    </>
  )
}

it('lets the clocks follow a place that moves, and leaves a chosen zone while it stays', async () => {
  render(<Place start={{ id: 'slip', coordinates: '52.52, 13.405', timezone: 'Europe/Vienna' }} />)
  const field = screen.getByLabelText('Coordinates')
  // Tabbing out fires the blur handler, and the zone arrives later, hence the waiting.
  const becomes = async (typed: string, text: string) => {
    await userEvent.clear(field)
    await userEvent.type(field, typed)
    await userEvent.tab()
    await waitFor(() => expect(screen.getByText(text)).toBeVisible())
  }
  // Clearing the field empties the stored coordinates first, so the chosen zone survives only
  // because PointFields compares with the text from the time of focus.
  await becomes('52.52,13.405', '52.52, 13.405 Europe/Vienna')
  await becomes('34.05, -118.24', '34.05, -118.24 America/Los_Angeles')
})

// Each row gives a title, the address typed over 'Pier', the expected point and zone, and the
// number of warnings. The stored point is a little off the one in the table, 53.51234 against
// 53.5, so a kept point can be told from a replaced one.
it.each([
  ['takes the point along to another address', 'Praça 2', '38.72, -9.14 Europe/Lisbon', 0],
  ['keeps an exact point where only a slip was mended', 'Pier 1', '53.51234, 10.01234 Europe/Berlin', 0],
  ['says whose point it is where nobody finds the new one', 'Shed', '53.51234, 10.01234 Europe/Berlin', 1],
])('%s', async (_, typed, point, warnings) => {
  const start = { id: 'pier', address: 'Pier', coordinates: '53.51234, 10.01234', timezone: 'Europe/Berlin' }
  render(<Place start={start} />)
  const field = screen.getByLabelText('Address')
  await userEvent.clear(field)
  await userEvent.type(field, typed)
  await userEvent.tab()
  await waitFor(() => {
    expect(screen.getByText(point)).toBeVisible()
    expect(screen.queryAllByText(/^This is still the point/)).toHaveLength(warnings)
  })
})
