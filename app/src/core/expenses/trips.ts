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
import { addRecord, getRecord, getRecords, inOneStep, updateRecord } from '../records'
import { isWeekLocked } from '../time-tracking/isWeekLocked'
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

/** Days of a timesheet that got their part of the trip get what it pays now. What somebody typed there stays. */
function followTrip(before: Expense): void {
  const sheetId = getRecord(timeEntries, before.linkedTimeEntryId ?? '')?.timesheetProjectId
  const amountsOf = (expense: Expense | undefined) =>
    new Map(expense?.travel?.computedBreakdown?.details?.map(({ date, dayAmount }) => [date, dayAmount]))
  const was = amountsOf(before)
  const now = amountsOf(getRecord(expenses, before.id))
  for (const { id, date, timesheetProjectId, perDiem, deleted } of getRecords(timeEntries)) {
    const isFilled = Number(perDiem) > 0 && Number(perDiem) === was.get(date)
    if (!sheetId || timesheetProjectId !== sheetId || deleted || !isFilled) continue
    if (!isWeekLocked(sheetId, date)) updateRecord(timeEntries, id, { perDiem: now.get(date) })
  }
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
  const before = getRecord(expenses, trip.id)
  if (!before) return addRecord(expenses, { ...stampActive(expense), id: trip.id, autoSource: undefined }).id
  const { travel, amountOriginal, amountEur, occurredAt, description } = expense
  inOneStep(() => {
    editExpense(trip.id, { travel, amountOriginal, amountEur, occurredAt, description, linkedProjectId })
    followTrip(before)
  })
  return trip.id
}
