import { eventsOf, fromCrew, type SubmittedExpense } from '@/data/billing'
import { loadSubmittedExpenses } from '@/data/billing/services/submittedExpenses'
import { notificationCenterService } from '@/data/notifications'
import { newsOfCost, notifyExpenseAnswered, notifyExpenseSubmitted } from '@/data/notifications/factories'
import { getSetting, setSetting } from '@/shared/services/settings'

/** Says what the other side did last: whoever takes a step needs no word of it. */
async function tellOf(row: SubmittedExpense, uid: string): Promise<void> {
  const steps = eventsOf(row)
  const step = steps.at(-1)
  // Whatever was told of earlier steps is done with this one, also where this person has taken it.
  const settled = new Set(steps.slice(0, -1).map(({ id }) => newsOfCost(id)))
  void notificationCenterService.markAllAsRead(({ id }) => settled.has(id))
  if (!step || step.byUid === uid) return
  const { vendor, description, amountOriginal: amount, currencyOriginal: currency } = fromCrew(row)
  const cost = { projectName: row.project_name, what: vendor || description || '', amount, currency }
  const about = { eventId: step.id, projectId: row.project_id }
  const { status } = row
  if (row.owner_uid === uid && status === 'submitted')
    await notifyExpenseSubmitted({ ...about, expenseId: row.id }, { ...cost, submitterName: row.crew_name })
  if (row.crew_uid === uid && status !== 'submitted')
    await notifyExpenseAnswered({ ...about, expenseId: row.expense_id }, { ...cost, status })
}

/** Tells of costs that were handed in to this person, or answered, also of those that they missed. */
export async function tellOfCosts(uid: string): Promise<void> {
  const key = `expensesSeen.${uid}`
  const rows = await (await loadSubmittedExpenses()).listSince(getSetting(key, '2000-01-01'))
  for (const row of rows) {
    // Only what is kept counts as told: whoever leaves the page now hears of it on the next one.
    await tellOf(row, uid)
    setSetting(key, row.updated_at)
  }
}
