import type { CostAnswered, CostSubmitted } from '../words/costs'
import { tell } from './tell'

interface About {
  /** The id of the step: each is told once, on all devices. */
  eventId: string
  projectId: string
  expenseId: string
}

/** The id of what is told of a step. */
export const newsOfCost = (eventId: string): string => `expense_${eventId}`

const fields = ({ eventId, projectId, expenseId }: About, projectName: string) => ({
  id: newsOfCost(eventId),
  projectId,
  projectName,
  metadata: { urgency: 'medium', route: `/accounting/expenses/${encodeURIComponent(expenseId)}` },
})

export const notifyExpenseSubmitted = (about: About, event: CostSubmitted) =>
  tell('expense_submission', event, { ...fields(about, event.projectName), senderName: event.submitterName })

export const notifyExpenseAnswered = (about: About, event: CostAnswered) =>
  tell('expense_answer', event, fields(about, event.projectName))
