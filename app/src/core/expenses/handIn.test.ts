/*
 * Plays the server's side of handed-in costs and checks what this device's records make of it.
 * Most tests store an expense with the events it knows, let the mocked service answer with a row,
 * run `fetchHandedIn` or `moveHandedIn`, and read the record again. Events decide the outcome:
 * those whose ids the record lacks are news, and a row without news changes nothing.
 */
import { IDBFactory } from 'fake-indexeddb'
import { beforeEach, expect, it, vi } from 'vitest'
import { fromCrew, type SubmittedExpense } from '@/data/billing'
import { loadSubmittedExpenses } from '@/data/billing/services/submittedExpenses'
import { createEmptyState } from '@/data/createEmptyState'
import { type Expense, expenses } from '@/data/records/expenses'
import { sharedProjects } from '@/data/records/sharedProjects'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { installSyncEngine } from '@/data/sync'
import { syncDb } from '@/data/sync/syncDb'
import { createSyncNotes, putBackAt } from '@/data/sync/syncNotes'
import { addRecord, getRecord, loadRecords } from '../records'
import { replaceAppState } from '../state'
import { fetchHandedIn, moveHandedIn, nextStepsOf } from '.'

vi.mock('@/data/billing/services/submittedExpenses')
// `moveHandedIn` throws when nobody is signed in. The rest of the module stays real.
vi.mock('@/data/auth', async (original) => ({ ...(await original<object>()), getCurrentUid: () => 'me' }))

beforeEach(async () => {
  vi.stubGlobal('indexedDB', new IDBFactory())
  replaceAppState(createEmptyState())
  await loadRecords(expenses)
  // `flushNow` has to resolve: if it rejected, costs handed in elsewhere would wait for sync, and
  // `fetchHandedIn` would throw.
  installSyncEngine({
    enqueueChange: async () => {},
    flushNow: async () => {},
    sendAgain: async () => 0,
    countOfProject: async () => 0,
  })
})

type Steps = readonly SubmittedExpense['status'][]

/**
 * The index serves as id, so two lists that begin alike share those events, and only the further
 * steps of the longer one are news.
 */
const eventsOf = (steps: Steps) =>
  steps.map((status, index) => ({ id: `${index}`, status, at: `2026-03-01T08:0${index}:00.000Z` }))

/** What this device knows after the news of a cost that another device has handed in as `details`. */
async function hear(known: Partial<Expense>, knownSteps: Steps, steps: Steps, details: Partial<Expense>) {
  // An empty list of steps leaves the status undefined, which the code reads as `draft`.
  addRecord(expenses, { ...known, id: 'taxi', status: knownSteps.at(-1), statusEvents: eventsOf(knownSteps) })
  const row = { expense_id: 'taxi', status: steps.at(-1), details, events: eventsOf(steps) }
  vi.mocked(loadSubmittedExpenses).mockResolvedValue({ listOwn: async () => [row] } as never)
  await fetchHandedIn('me')
  return getRecord(expenses, 'taxi')
}

// The number tells whose figures stand afterwards: 17.5 from the row, 18.5 from this device. In
// the second case the unknown `draft` event means the figures may have changed, so the row's
// count. In the third the row itself is a draft again, so its figures are left alone.
it.each<[string, Steps, Steps, number]>([
  ['for the first time', [], ['submitted'], 17.5],
  ['again after it was returned', ['submitted'], ['submitted', 'draft', 'submitted', 'approved'], 17.5],
  [
    'again, and is being corrected once more',
    ['submitted'],
    ['submitted', 'draft', 'submitted', 'draft'],
    18.5,
  ],
])('follows a cost that another device has handed in %s', async (_, knownSteps, steps, amount) => {
  const details = {
    amountOriginal: 17.5,
    taxLines: [{ id: 'a', ratePercent: 7, netAmount: 1, taxAmount: 1 }],
  }
  const taxi = await hear({ amountOriginal: 18.5, taxRate: 19 }, knownSteps, steps, details)
  expect(taxi).toMatchObject({ status: steps.at(-1), amountOriginal: amount })
  // The row brings tax lines instead of a rate, so the old 19 must go along with the old amount.
  expect(!taxi?.taxRate).toBe(amount === 17.5)
})

it('keeps what only its owner knows of a trip', async () => {
  const travel = { startAt: '2026-03-01T08:00', mealsProvided: [{ date: '2026-03-01', lunch: true }] }
  // The row's trip lacks `mealsProvided`, and taking it over must not wipe the meals noted here.
  const handedIn = { kind: 'travel' as const, travel: { startAt: travel.startAt } }
  expect(await hear({ kind: 'travel', travel }, [], ['submitted'], handedIn)).toMatchObject({ travel })
})

// In the first case the approval is news and brings the cost back. In the second all events are
// known, so `takeOver` skips the row and the deletion stands.
it.each<[string, Steps, Steps, boolean]>([
  ['comes back where it was approved meanwhile', ['submitted'], ['submitted', 'approved'], false],
  ['stays deleted where that was known', ['submitted', 'approved'], ['submitted', 'approved'], true],
])('a cost that was handed in and deleted %s', async (_, knownSteps, steps, deleted) => {
  expect(await hear({ deleted: true }, knownSteps, steps, {})).toMatchObject({ status: 'approved', deleted })
})

it('hands costs in again that a server lacks since it was put back to an older copy, and lets them be taken back', async () => {
  // The new event is later than the put-back time set below. Once taken over, it keeps the next
  // fetch from handing the same cost in again.
  const ask = vi.fn(async ({ expenseId }: { expenseId: string }) => ({
    expense_id: expenseId,
    status: 'submitted',
    details: {},
    events: [{ id: 'again', status: 'submitted', at: '2026-03-03T08:00:00.000Z' }],
  }))
  vi.mocked(loadSubmittedExpenses).mockResolvedValue({ listOwn: async () => [], submit: ask } as never)
  addRecord(sharedProjects, { id: 'film', role: 'editor', ownerUid: 'nils' } as never)
  addRecord(sharedProjects, { id: 'lost', role: 'editor', ownerUid: 'nils', isLost: true } as never)
  const add = (id: string, steps: Steps, linkedProjectId = 'film') =>
    addRecord(expenses, { id, linkedProjectId, status: steps.at(-1), statusEvents: eventsOf(steps) })
  // Three of the five must stay behind: lunch has no shared project here, parking belongs to a
  // lost one, and train is already reimbursed.
  add('lunch', ['submitted'], 'that has ended')
  add('parking', ['submitted'], 'lost')
  add('taxi', ['submitted'])
  add('hotel', ['submitted', 'approved'])
  add('train', ['submitted', 'approved', 'reimbursed'])
  await fetchHandedIn('me')
  expect(ask).not.toHaveBeenCalled()

  await createSyncNotes(syncDb).write(putBackAt, Date.parse('2026-03-02'))
  // Two fetches at once must not hand a cost in twice; `isHandingIn` turns the second away while
  // the first is busy.
  await Promise.all([fetchHandedIn('me'), fetchHandedIn('me')])
  await fetchHandedIn('me')
  expect(ask.mock.calls.map(([{ expenseId }]) => expenseId)).toEqual(['taxi', 'hotel'])
  // The server's list is still empty, so no row is found and the step back is written on this
  // device alone.
  expect(await moveHandedIn(getRecord(expenses, 'taxi') as Expense, 'draft')).toBe(true)
  expect(getRecord(expenses, 'taxi')).toMatchObject({ status: 'draft' })
})

it('lets the owner of a project pay the meals of a trip once: with the weeks that have them', async () => {
  addRecord(sharedProjects, { id: 'film', role: 'editor', ownerUid: 'nils' } as never)
  const sheet = addRecord(timesheetProjects, { linkedProjectId: 'film' })
  const details = [50, 60, 35].map((dayAmount, day) => ({ date: `2026-03-0${day + 1}`, dayAmount }))
  // The first day has no time entry, so the weeks hold 60 + 35 = 95 of the meals, and 319 - 95 =
  // 224 is left for the project's owner to pay.
  for (const { date, dayAmount } of details.slice(1))
    addRecord(timeEntries, { timesheetProjectId: sheet.id, date, perDiem: dayAmount })
  const trip = addRecord(expenses, {
    kind: 'travel',
    linkedProjectId: 'film',
    amountOriginal: 319,
    amountEur: 319,
    travel: { computedBreakdown: { details, uebernachtungspauschale: 174 } },
  })
  const submit = vi.fn(async ({ details }: { details: object }) => ({
    expense_id: trip.id,
    status: 'submitted',
    details,
    events: eventsOf(['submitted']),
  }))
  vi.mocked(loadSubmittedExpenses).mockResolvedValue({ submit } as never)
  await moveHandedIn(trip, 'submitted')
  const row = await submit.mock.results[0]?.value
  expect(fromCrew(row)).toMatchObject({ amountOriginal: 224, amountEur: 224 })
  // In the books of whoever travelled it stays whole.
  expect(getRecord(expenses, trip.id)).toMatchObject({ status: 'submitted', amountEur: 319 })
  // The weeks cover 95. At 95.5 something is left to ask the owner for; at exactly 95 nothing is,
  // and the trip can be closed without them.
  const stepOf = (amountEur: number) => nextStepsOf({ ...trip, amountEur })[0]?.status
  expect([stepOf(95.5), stepOf(95)]).toEqual(['submitted', 'final'])
})
