/*
 * Books three trips while the address lookup fails, then lets it succeed and runs the waiting list
 * again. Only the trip that is still a draft and whose country nobody chose may move from German
 * to French per diems. Timesheet days linked to it follow, except where the sum differs from what
 * the trip had paid for that day.
 */
import { expect, it, vi } from 'vitest'
import { addRecord, getRecord, loadRecords, updateRecord } from '@/core/records'
import { type SpesenTrip, tripOfExpense } from '@/data/billing'
import { expenses } from '@/data/records/expenses'
import { timeEntries } from '@/data/records/timeEntries'
import { bookTrip } from './trips'
import { awaitTripRates, rateBookedTrips } from './unratedTrips'

/**
 * The mock reads this at each call, so changing it later switches the network on for the same
 * trips.
 */
let isOnline = false
vi.mock('@/data/location/services/geocodeAddress', () => ({
  async geocodeAddress() {
    if (!isOnline) throw new TypeError('Failed to fetch')
    return { countryCode: 'fr', city: 'Paris', state: '' }
  },
}))

const days = { startAt: '2026-03-02T08:00:00Z', endAt: '2026-03-04T18:00:00Z' }

it('gives trips that were booked without a network the per diems of their places, unless somebody chose them', async () => {
  await loadRecords(expenses)
  vi.spyOn(console, 'warn').mockReturnValue()
  const book = (id: string, fields: Partial<SpesenTrip> = {}) => {
    bookTrip({ ...tripOfExpense(id, days), destinationLabel: 'Paris', ...fields }, null)
    awaitTripRates(id)
  }
  const read = () =>
    ['found', 'chosen', 'closed'].map((id) => {
      const { travel, amountEur } = getRecord(expenses, id) ?? {}
      return [travel?.legs?.[0]?.country, amountEur]
    })
  book('found')
  book('chosen', { country: 'DE', ratesOf: '' })
  book('closed')
  // Closed while it waits: the next run finds no draft, takes it off the list and leaves its sum
  // alone.
  updateRecord(expenses, 'closed', { status: 'final' })
  // Its days have their part of it, but for one where somebody typed another sum.
  const { details = [] } = getRecord(expenses, 'found')?.travel?.computedBreakdown ?? {}
  const sheet = { timesheetProjectId: 's' }
  // The first day gets 5 instead of its share, which marks it as typed by hand.
  const entries = details.map(({ date, dayAmount }, index) =>
    addRecord(timeEntries, { ...sheet, date, perDiem: index ? dayAmount : 5 }),
  )
  // One linked entry is enough: it leads to the timesheet, and the other days are found through
  // that.
  updateRecord(expenses, 'found', { linkedTimeEntryId: entries[0]?.id ?? null })
  // Without a network the trip must stay on the list, or the second run would have nothing to do.
  await rateBookedTrips()
  const german = ['DE', 44.8]
  expect(read()).toEqual([german, german, german])
  isOnline = true
  await rateBookedTrips()
  const [[country, amount] = [], ...others] = read()
  expect([country, Number(amount) > 44.8]).toEqual(['FR', true])
  expect(others).toEqual([german, german])
  const french = getRecord(expenses, 'found')?.travel?.computedBreakdown?.details ?? []
  expect(entries.map(({ id }) => getRecord(timeEntries, id)?.perDiem)).toEqual([
    5,
    ...french.slice(1).map(({ dayAmount }) => dayAmount),
  ])
})
