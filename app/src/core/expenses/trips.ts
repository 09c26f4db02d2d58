import { actingUid } from '@/data/auth'
import {
  buildSpesenInput,
  calculateSpesen,
  materializeAsExpense,
  normalizeSpesenSettings,
  placesOf,
  type SpesenTrip,
} from '@/data/billing'
import { expenses } from '@/data/records/expenses'
import { timeEntries } from '@/data/records/timeEntries'
import { stampActive } from '../companies/scopeNow'
import { addRecord, getRecord, getRecords } from '../records'
import { categoryIdOf } from './categories'
import { editExpense } from './editExpenses'

const settings = normalizeSpesenSettings(null)

/** What a trip that is over comes to, day by day. */
export function computeTrip(trip: SpesenTrip) {
  const localNow = { date: trip.startDate, time: trip.startTime }
  const input = buildSpesenInput({ trip, entries: getRecords(timeEntries), settings, localNow })
  return { input, breakdown: calculateSpesen(input) }
}

/** Writes a trip down as an expense, or into the draft that it was taken from. Answers its id. */
export function bookTrip(trip: SpesenTrip, linkedProjectId: string | null): string {
  const { input, breakdown } = computeTrip(trip)
  const expense = materializeAsExpense(input, breakdown, {
    currentUid: actingUid(),
    linkedProjectId,
    categoryId: categoryIdOf('6663'),
    description: trip.name.trim() || placesOf(trip).join(' – '),
  })
  if (!getRecord(expenses, trip.id))
    return addRecord(expenses, { ...stampActive(expense), id: trip.id, autoSource: undefined }).id
  const { travel, amountOriginal, amountEur, occurredAt, description } = expense
  editExpense(trip.id, { travel, amountOriginal, amountEur, occurredAt, description, linkedProjectId })
  return trip.id
}
