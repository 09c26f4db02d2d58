import { actingUid } from '@/data/auth'
import {
  buildSpesenInput,
  calculateSpesen,
  materializeAsExpense,
  normalizeSpesenSettings,
  placesOf,
  type SpesenTrip,
  tripOfExpense,
} from '@/data/billing'
import { type Expense, expenses } from '@/data/records/expenses'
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

const wayOf = (trip: SpesenTrip) => placesOf(trip).join(' – ')

/** The trip of a draft, to be edited. A name that only said where it went follows when it goes elsewhere. */
export function tripOf({ id, travel = {}, description = '' }: Expense): SpesenTrip {
  const trip = tripOfExpense(id, travel)
  return { ...trip, name: description === wayOf(trip) ? '' : description }
}

/** Writes a trip down as an expense, or into the draft that it was taken from. Answers its id. */
export function bookTrip(trip: SpesenTrip, linkedProjectId: string | null): string {
  const { input, breakdown } = computeTrip(trip)
  const expense = materializeAsExpense(input, breakdown, {
    currentUid: actingUid(),
    linkedProjectId,
    categoryId: categoryIdOf('6663'),
    description: trip.name.trim() || wayOf(trip),
  })
  if (!getRecord(expenses, trip.id))
    return addRecord(expenses, { ...stampActive(expense), id: trip.id, autoSource: undefined }).id
  const { travel, amountOriginal, amountEur, occurredAt, description } = expense
  editExpense(trip.id, { travel, amountOriginal, amountEur, occurredAt, description, linkedProjectId })
  return trip.id
}
