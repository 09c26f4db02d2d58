import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import { actingUid } from '@/data/auth'
import {
  applyManualPayment,
  buildExpense,
  buildManualPayment,
  computeStatusContext,
  type ExpenseSeed,
  type ExpenseStep,
  outstandingOf,
  paidTotalOf,
  setExpenseStatus,
  softDeleteExpense,
  statusAfterPayment,
  updateExpense,
  withdrawManualPayment,
} from '@/data/billing'
import type { Changes } from '@/data/changes'
import { type Expense, type ExpenseStatus, expenses, isHandedIn } from '@/data/records/expenses'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { sharedId } from '@/shared/utils/stableId'
import { stampUnowned } from '../companies/scopeNow'
import { addRecord, getRecord, inOneStep, updateRecord } from '../records'
import { isCrewCost } from './crewCosts'
import { mealsInWeeks, otherOwnerOf } from './paidByOwner'
import { carryPrice } from './priceOfPurchase'
import { dropWholePhoto } from './wholePhotos'

/**
 * Who answers to an expense: drafts on somebody else's project go to its owner, and what was handed in is with them. Nobody
 * has to answer to a trip that is paid whole with the weeks of a timesheet.
 */
export function ownerToAskOf(expense: Expense): string | undefined {
  const { status = 'draft', linkedProjectId, projectOwnerUid, amountEur = 0 } = expense
  if (isHandedIn({ status })) return projectOwnerUid
  const isPaidWithWeeks = amountEur > 0 && mealsInWeeks(expense) >= amountEur
  return status === 'draft' && !isPaidWithWeeks ? otherOwnerOf(linkedProjectId) : undefined
}

/**
 * As whom somebody acts on an expense. All in their books is theirs, also what they wrote before they signed in, or with an
 * earlier account.
 */
export const actorOn = (expense: Expense): string => (!isCrewCost(expense) && expense.uid) || actingUid()

function contextOf(expense: Expense) {
  const projectOwnerUid = ownerToAskOf(expense)
  return {
    currentUid: actorOn(expense),
    ...(projectOwnerUid && { projectOwnerUid }),
  }
}

/** What may be done next with an expense, the step forward first. */
export const nextStepsOf = (expense: Expense): readonly ExpenseStep[] => {
  const { status = 'draft', uid: expenseOwnerUid = actorOn(expense), linkedProjectId } = expense
  // What another program has booked is for reading; bills are still paid.
  if (isImportedRecord(expense) && status !== 'draft') return []
  return computeStatusContext({ status, expenseOwnerUid, linkedProjectId, ...contextOf(expense) })
    .validNextStatuses
}

/** A new draft in the books that are open. */
export const createExpense = (seed: ExpenseSeed, id = generateId()): Expense =>
  addRecord(expenses, { ...stampUnowned(buildExpense(seed, { currentUid: actingUid() })), id })

type Rule = (list: readonly Expense[], expense: Expense) => readonly Expense[]

/** The rules speak of lists; only this one record is written, so that nothing else is put back to how it was. */
const change = (id: string, rule: Rule): Changes =>
  inOneStep(() => {
    const expense = getRecord(expenses, id)
    const [next] = expense ? rule([expense], expense) : []
    if (!expense || !next) return
    updateRecord(expenses, id, (): Expense => next)
    carryPrice(expense, next)
  })

/** Throws an `ExpenseValidationError` where the expense doesn't allow it. */
export const editExpense = (id: string, updates: Partial<Expense>): Changes =>
  change(id, (list, expense) => updateExpense(list, id, updates, contextOf(expense)))

/** What was paid of an expense before somebody opened it again, to mend it, is paid still. */
function withPaidStatus(expense: Expense | undefined): readonly Expense[] {
  if (expense?.status !== 'final') return expense ? [expense] : []
  const paid = statusAfterPayment(
    { ...expense, total: Math.abs(expense.amountEur ?? 0), userId: expense.uid },
    Math.abs(paidTotalOf(expense)),
  )
  return [paid === 'unchanged' ? expense : withStatus(expense, paid, expense.manualPayments)]
}

/** Takes an expense to another status, where that may follow. */
export function moveExpense(id: string, status: ExpenseStatus): Changes {
  if (status !== 'draft') void dropWholePhoto(id)
  return change(id, (list, expense) => {
    const moved = setExpenseStatus(list, id, status, contextOf(expense))
    const paid = withPaidStatus(moved[0])
    // What is paid in full stays open where somebody takes a step back to mend it.
    const isOpened = (expense.status ?? 'draft') !== 'draft' && paid[0]?.status !== 'partially_paid'
    return isOpened ? moved : paid
  })
}

/** Takes expenses out of the lists. The books keep what was once there. */
export const deleteExpenses = (ids: readonly string[]): Changes =>
  inOneStep(() => {
    for (const id of ids) change(id, (list, expense) => softDeleteExpense(list, id, contextOf(expense)))
  })

/** Payments also lead where no step does, and each leaves its mark. */
function withStatus(
  expense: Expense,
  status: ExpenseStatus,
  manualPayments: Expense['manualPayments'],
): Expense {
  const at = nowIso()
  const event = { id: generateId(), status, at, byUid: contextOf(expense).currentUid }
  return {
    ...expense,
    manualPayments,
    ...(status !== (expense.status ?? 'draft') && {
      status,
      statusEvents: [...(expense.statusEvents ?? []), event],
    }),
  }
}

/** Notes what was paid of a bill. Throws a `PaymentError` where there is nothing to pay. */
export const payBill = (id: string, payment: Parameters<typeof buildManualPayment>[0]): Changes =>
  change(id, (_, bill) => {
    const paid = buildManualPayment(payment, { outstanding: outstandingOf(bill) })
    const paymentId = sharedId(`${bill.id} ${paid.date} ${paid.amount}`, bill.manualPayments)
    const { manualPayments, targetStatus } = applyManualPayment(bill, { ...paid, id: paymentId })
    const status = targetStatus === 'unchanged' ? (bill.status ?? 'draft') : targetStatus
    return [withStatus(bill, status, manualPayments)]
  })

/** Takes back a payment that somebody noted by hand, and the status that came of it. */
export const withdrawPayment = (id: string, paymentId: string): Changes =>
  change(id, (_, bill) => {
    const { manualPayments, targetStatus } = withdrawManualPayment(bill, paymentId)
    return [withStatus(bill, targetStatus, manualPayments)]
  })
