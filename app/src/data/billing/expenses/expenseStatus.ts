/*
 * Decides which statuses an expense may move to next, and who may move it. The link to a project
 * and the two owners choose between two tables of steps, the present status picks a row, and the
 * person's roles filter it. The answer is worked out afresh from the arguments and changes
 * nothing; whoever stores a status has to check against it.
 */
import type { ExpenseStatus } from '@/data/records/expenses'

type Actor = 'either' | 'expenseOwner' | 'projectOwner'

interface Transition {
  status: ExpenseStatus
  by: Actor
}

/**
 * Own costs are closed by whoever had them; those on somebody else's project are reviewed by its owner. The step forward
 * stands first.
 */
const TRANSITION_MATRIX: Record<'self' | 'collab', Partial<Record<ExpenseStatus, Transition[]>>> = {
  self: {
    draft: [{ status: 'final', by: 'expenseOwner' }],
    final: [
      { status: 'paid', by: 'expenseOwner' },
      { status: 'draft', by: 'expenseOwner' },
    ],
    paid: [{ status: 'final', by: 'expenseOwner' }],
  },
  collab: {
    draft: [{ status: 'submitted', by: 'expenseOwner' }],
    submitted: [
      { status: 'approved', by: 'projectOwner' },
      { status: 'draft', by: 'either' },
    ],
    approved: [
      { status: 'reimbursed', by: 'either' },
      { status: 'submitted', by: 'projectOwner' },
    ],
    reimbursed: [{ status: 'approved', by: 'projectOwner' }],
  },
}

/**
 * `partially_paid` has a name here but no row in either table, so no next step is offered from it.
 */
const labels: Record<ExpenseStatus, { en: string; de: string }> = {
  draft: { en: 'Draft', de: 'Entwurf' },
  final: { en: 'Final', de: 'Fertig' },
  paid: { en: 'Paid', de: 'Bezahlt' },
  partially_paid: { en: 'Partially paid', de: 'Teilweise bezahlt' },
  submitted: { en: 'Submitted', de: 'Eingereicht' },
  approved: { en: 'Approved', de: 'Genehmigt' },
  reimbursed: { en: 'Reimbursed', de: 'Erstattet' },
}

/**
 * No status reads as a draft; one without a label is shown as it stands.
 */
export const expenseStatusName = (status: ExpenseStatus = 'draft', locale: string): string =>
  labels[status]?.[locale === 'de' ? 'de' : 'en'] ?? status

interface StatusQuestion {
  status: ExpenseStatus
  expenseOwnerUid?: string
  linkedProjectId?: string | null
  projectOwnerUid?: string
  currentUid: string
}

export type ExpenseStep = ReturnType<typeof computeStatusContext>['validNextStatuses'][number]

/** Which way an expense takes, and what this person may do with it next. */
export function computeStatusContext({
  status,
  expenseOwnerUid,
  linkedProjectId,
  projectOwnerUid,
  currentUid,
}: StatusQuestion) {
  const isExpenseOwner = currentUid === expenseOwnerUid
  const isProjectOwner = !!linkedProjectId && currentUid === projectOwnerUid
  // An unknown project owner counts as none, so the expense then takes the 'self' way.
  const isForeign = !!linkedProjectId && !!projectOwnerUid && projectOwnerUid !== expenseOwnerUid
  const mode = isForeign ? 'collab' : 'self'
  const mayAct: Record<Actor, boolean> = {
    either: isExpenseOwner || isProjectOwner,
    expenseOwner: isExpenseOwner,
    projectOwner: isProjectOwner,
  }
  // `isPrimary` is counted after the filter. On a submitted expense the project owner gets
  // 'approved' as primary and 'draft' second, while the expense owner is left with 'draft', which
  // is then primary.
  return {
    mode,
    isExpenseOwner,
    isProjectOwner,
    isLocked: status !== 'draft',
    validNextStatuses: (TRANSITION_MATRIX[mode][status] ?? [])
      .filter(({ by }) => mayAct[by])
      .map((next, index) => ({ status: next.status, label: labels[next.status], isPrimary: index === 0 })),
  } as const
}
