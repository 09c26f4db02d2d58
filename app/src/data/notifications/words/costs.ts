/*
 * Words what is told about an expense, once when it is handed in and once when it is answered.
 * Both functions describe the expense through `named` and take their texts from the `Speech` they
 * are given; `costWords` finds them by the kind of event.
 */
import { money, type Speech, type Wording } from './speech'

interface Cost {
  projectName: string
  /** What was paid for, such as the vendor. */
  what: string
  amount: number | undefined
  currency: string | undefined
}

export interface CostSubmitted extends Cost {
  submitterName: string
}

export interface CostAnswered extends Cost {
  status: 'draft' | 'approved' | 'reimbursed'
}

/**
 * Empty parts drop out before joining, so "Taxi" without a sum stays "Taxi", with no comma left
 * over.
 */
const named = (speech: Speech, { what, amount, currency }: Cost) =>
  [what, money(speech, amount, currency)].filter(Boolean).join(', ')

const submitted = (speech: Speech, event: CostSubmitted): Wording => ({
  title: speech.t('notifications.told.expense.submitted', 'Expense handed in: {project}', {
    project: event.projectName,
  }),
  message: speech.t('notifications.told.expense.submittedText', '{name}: {expense}. Approve or return it.', {
    name: event.submitterName || speech.t('notifications.told.crewMember', 'A crew member'),
    expense: named(speech, event),
  }),
})

function answered(speech: Speech, event: CostAnswered): Wording {
  const { t } = speech
  const project = { project: event.projectName }
  const titles = {
    draft: t('notifications.told.expense.returned', 'Expense returned: {project}', project),
    approved: t('notifications.told.expense.approved', 'Expense approved: {project}', project),
    reimbursed: t('notifications.told.expense.reimbursed', 'Expense reimbursed: {project}', project),
  }
  // Facts may hold a status outside the three at run time; the bare project name is the title
  // then.
  return { title: titles[event.status] ?? event.projectName, message: named(speech, event) }
}

export const costWords = { expense_submission: submitted, expense_answer: answered }
