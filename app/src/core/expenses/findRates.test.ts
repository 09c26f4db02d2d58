/*
 * Checks that the lookup for a trip stops at its first unanswered place: `findRates` turns the
 * rejected request into undefined, and `findTripRates` returns at once.
 */
import { expect, it, vi } from 'vitest'
import type { SpesenTrip } from '@/data/billing'
import { geocodeAddress } from '@/data/location/services/geocodeAddress'
import { findTripRates } from './findRates'

vi.mock('@/data/location/services/geocodeAddress', () => ({ geocodeAddress: vi.fn() }))

it('asks about no further place of a trip once the map gives no answer', async () => {
  vi.stubGlobal('navigator', { onLine: true })
  vi.spyOn(console, 'warn').mockReturnValue()
  vi.mocked(geocodeAddress).mockRejectedValue(new Error('Too many questions at once'))
  // Nice would cause a second request if the loop went on after Lyon.
  const trip: Partial<SpesenTrip> = { destinationLabel: 'Lyon', legs: [{ to: 'Lyon' }, { to: 'Nice' }] }
  expect(await findTripRates(trip as SpesenTrip)).toMatchObject({ isComplete: false })
  expect(geocodeAddress).toHaveBeenCalledOnce()
})
