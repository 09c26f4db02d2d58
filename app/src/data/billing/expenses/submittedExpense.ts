import { roundMoney } from '@common/money'
import type { Expense, ExpenseStatus } from '@/data/records/expenses'
import { isNumber, isRecord } from '@/shared/utils/plain'
import { list, mapRecords, oneOf, record, text } from '@/shared/utils/shape'
import { lockedExpenseFields } from './lockedFields'

/** A cost on somebody else's project as the server keeps it: what its owner reads of it, and how far it is. */
export interface SubmittedExpense {
  id: string
  expense_id: string
  project_id: string
  project_name: string
  crew_uid: string
  crew_name: string
  owner_uid: string
  status: 'draft' | 'submitted' | 'approved' | 'reimbursed'
  /** Grows with each change; whoever answers names the one that they have read. */
  version: number
  details: unknown
  /** The file of the receipt in the cloud, in the folder of whoever handed it in. */
  receipt: string | null
  /** Which upload it is; null until that has arrived. Older servers don't say it. */
  receipt_version?: string | null
  events: unknown
  updated_at: string
}

const textFields = [
  'occurredAt',
  'vendor',
  'description',
  'receiptNumber',
  'currencyOriginal',
  'categoryId',
  'attachmentUrl',
  'attachmentMimeType',
  'attachmentSha256',
] as const
const numberFields = [
  'amountOriginal',
  'fxRate',
  'taxRate',
  'amountNetOriginal',
  'taxAmountOriginal',
  'amountEur',
  'taxAmountEur',
  'attachmentBytes',
] as const

/** What a cost says to others. Recognised texts, tags, payments and whatever else somebody keeps for themselves stay. */
export function detailsOf(expense: Expense): Partial<Expense> {
  const { kind, taxLines, travel } = expense
  const { startAt, endAt, legs } = travel ?? {}
  return {
    ...(kind && { kind }),
    ...Object.fromEntries(
      [...textFields, ...numberFields].flatMap((field) =>
        expense[field] === undefined ? [] : [[field, expense[field]]],
      ),
    ),
    ...(taxLines?.length && { taxLines }),
    ...(travel && { travel: { startAt, endAt, legs: legs?.map(({ from, to }) => ({ from, to })) } }),
  }
}

/** What no longer changes in an own cost since it was handed in. Of a trip others read less than its owner keeps. */
export function figuresOf({ details }: Pick<SubmittedExpense, 'details'>): Partial<Expense> {
  const { travel, ...given } = detailsOf(details as Expense)
  const figures = Object.entries(given).filter(([field]) => lockedExpenseFields.includes(field))
  // An expense has one tax rate or several: the other field has to be emptied.
  return { taxRate: undefined, taxLines: undefined, ...Object.fromEntries(figures) }
}

/** Another person has written the details: only what has the right shape is taken. */
function readDetails(details: unknown): Partial<Expense> {
  const given = record(details)
  const travel = isRecord(given.travel) ? given.travel : null
  const taxLines = list<Record<string, unknown>>(given.taxLines).filter(
    (line) =>
      isRecord(line) && ['ratePercent', 'netAmount', 'taxAmount'].every((field) => isNumber(line[field])),
  )
  return {
    kind: oneOf(given.kind, ['manual', 'receipt', 'travel'], 'manual'),
    ...Object.fromEntries([
      ...textFields.flatMap((field) => (typeof given[field] === 'string' ? [[field, given[field]]] : [])),
      ...numberFields.flatMap((field) => (isNumber(given[field]) ? [[field, given[field]]] : [])),
    ]),
    ...(taxLines.length && { taxLines: taxLines as unknown as Expense['taxLines'] }),
    ...(travel && {
      travel: {
        startAt: text(travel.startAt),
        endAt: text(travel.endAt),
        legs: mapRecords<{ from?: string; to?: string }>(travel.legs, ({ from, to }) => ({
          from: text(from),
          to: text(to),
        })),
      },
    }),
  }
}

const statuses: readonly ExpenseStatus[] = ['draft', 'submitted', 'approved', 'reimbursed']

export const eventsOf = ({
  events,
}: Pick<SubmittedExpense, 'events'>): NonNullable<Expense['statusEvents']> =>
  list<Record<string, unknown>>(events).flatMap((event) =>
    isRecord(event) && text(event.id)
      ? {
          id: text(event.id),
          status: oneOf(event.status, statuses, 'draft'),
          at: text(event.at),
          byUid: text(event.byUid),
        }
      : [],
  )

/** What the owner of the project pays of a trip with the weeks of its timesheet. */
export function paidWithWeeks({ details }: Pick<SubmittedExpense, 'details'>): number {
  const { mealsInWeeks } = record(details)
  return isNumber(mealsInWeeks) ? Math.max(0, mealsInWeeks) : 0
}

/** An expense as screens show it, to which whoever owns the project gives their answer. */
export function fromCrew(row: SubmittedExpense): Expense {
  const given = readDetails(row.details)
  const { amountOriginal = 0, amountEur = amountOriginal } = given
  const meals = paidWithWeeks(row)
  const rest = (amount: number) => Math.max(0, roundMoney(amount - meals))
  return {
    ...given,
    // Trips are in euros.
    ...(meals && { amountOriginal: rest(amountOriginal), amountEur: rest(amountEur) }),
    id: row.id,
    uid: row.crew_uid,
    status: row.status,
    statusEvents: eventsOf(row),
    linkedProjectId: row.project_id,
    projectOwnerUid: row.owner_uid,
  }
}
