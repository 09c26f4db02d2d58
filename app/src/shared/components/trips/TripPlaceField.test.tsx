import { render, screen } from '@testing-library/react'
import userEvent from '@testing-library/user-event'
import { useState } from 'react'
import { expect, it, vi } from 'vitest'
import { type SpesenTrip, tripOfExpense, withStops } from '@/data/billing'
import { TripPlaceField } from './TripPlaceField'

const places: Record<string, object> = {
  Lyon: { countryCode: 'fr', city: 'Lyon', state: '' },
  Zürich: { countryCode: 'ch', city: 'Zurich', state: '' },
  Bremen: { countryCode: 'de', city: 'Bremen', state: '' },
}
vi.mock('@/data/location/services/geocodeAddress', () => ({
  geocodeAddress: async (name: string) => places[name] ?? null,
}))

let trip: SpesenTrip
function Form({ begun }: { begun: Partial<SpesenTrip> }) {
  const [current, setTrip] = useState({
    ...tripOfExpense('t', { startAt: '2026-03-02T08:00:00Z', endAt: '2026-03-04T18:00:00Z' }),
    ...begun,
  })
  trip = current
  const change = (fields: Partial<SpesenTrip>) => setTrip((before) => ({ ...before, ...fields }))
  return (
    <TripPlaceField
      label="To"
      name={current.destinationLabel}
      rates={current}
      onChange={(destinationLabel) => change(withStops(current, { destinationLabel }))}
      onFound={(rates) => change(withStops(current, rates))}
    />
  )
}

it.each([
  ['a country without rates for its cities', 'Bremen', {}, { country: 'DE', city: '' }],
  ['a country', 'Lyon', {}, { country: 'FR', city: '' }],
  ['nothing for a place that nobody knows', 'Nowhere', {}, { country: 'DE', city: '' }],
  ['what somebody chose', 'Lyon', { country: 'AT', ratesOf: '' }, { country: 'AT', city: '' }],
  ['what an older trip has', 'Lyon', { country: 'AT' }, { country: 'AT', city: '' }],
  ['the place after another one', 'Lyon', { country: 'CH', ratesOf: 'Zürich' }, { country: 'FR', city: '' }],
])('takes %s', async (_, name, begun, rates) => {
  render(<Form begun={begun} />)
  await userEvent.type(screen.getByLabelText('To'), name)
  await userEvent.tab()
  await vi.waitFor(() => expect(trip).toMatchObject({ destinationLabel: name, ...rates }))
})
