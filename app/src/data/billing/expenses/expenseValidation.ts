/*
 * Checks expenses before they are created or changed, and answers the first broken rule as a
 * `Verdict` instead of throwing. A common shape check runs first in both cases, and the rules for
 * trips, ownership and status build on fields that it has found to be there. Updates also ask the
 * status rules what this person may do, and then whether the touched fields are still open at the
 * present status.
 */
import type { Expense } from '@/data/records/expenses'
import { isMissing, isNumber, isRecord } from '@/shared/utils/plain'
import { computeStatusContext } from './expenseStatus'
import { lockedExpenseFields } from './lockedFields'

/**
 * `reason` exists just on the refused side, so callers must test `valid` before they read it.
 */
export type Verdict = { valid: true } | { valid: false; reason: string }

export interface ExpenseContext {
  currentUid: string
  /**
   * Without it a linked project is treated like one's own, since the status rules can't tell that
   * it is foreign.
   */
  projectOwnerUid?: string
}

const valid: Verdict = { valid: true }
const refused = (reason: string): Verdict => ({ valid: false, reason })

/** Answers the first rule that is broken; each names its reason. */
const firstOf = (...rules: [isBroken: boolean, reason: string][]): Verdict => {
  // Every condition has already been worked out when this runs, so each must bear missing values
  // by itself. The order of the rules decides which reason is given.
  const broken = rules.find(([isBroken]) => isBroken)
  return broken ? refused(broken[1]) : valid
}

/**
 * A missing amount is allowed: a draft may not know it yet.
 */
const isAmount = (value: unknown) => isMissing(value) || isNumber(value)

const textsOfEInvoice = [
  'format',
  'profile',
  'sellerVatId',
  'dueDate',
  'paymentIban',
  'paymentReference',
  'rawXmlBlobKey',
  'sourceChannel',
]

/**
 * Just the named fields are looked at; others pass unseen.
 */
export function validateEInvoiceSubobject(eInvoice: unknown): Verdict {
  if (!isRecord(eInvoice)) return refused('eInvoice must be a non-null object')
  const { documentType, taxBreakdown, lineItems, reverseCharge } = eInvoice
  return firstOf(
    [
      documentType !== undefined && documentType !== 'invoice' && documentType !== 'credit_note',
      "eInvoice.documentType must be 'invoice' or 'credit_note'",
    ],
    [taxBreakdown !== undefined && !Array.isArray(taxBreakdown), 'eInvoice.taxBreakdown must be an array'],
    [lineItems !== undefined && !Array.isArray(lineItems), 'eInvoice.lineItems must be an array'],
    [
      reverseCharge !== undefined && typeof reverseCharge !== 'boolean',
      'eInvoice.reverseCharge must be a boolean',
    ],
    ...textsOfEInvoice.map((field): [boolean, string] => [
      !isMissing(eInvoice[field]) && typeof eInvoice[field] !== 'string',
      `eInvoice.${field} must be a string`,
    ]),
  )
}

export function validateExpense(expense: unknown): Verdict {
  if (!isRecord(expense)) return refused('expense must be an object')
  const { id, uid, kind, taxRate, amountOriginal, fxRate, eInvoice } = expense
  // `String(kind)` turns a missing kind into 'undefined', which is refused, so callers must fill
  // it in beforehand. A missing tax rate counts as 0 here.
  const shape = firstOf(
    [typeof id !== 'string' || !id, 'expense id is required'],
    [typeof uid !== 'string' || !uid, 'expense owner uid is required'],
    [!['manual', 'receipt', 'travel'].includes(String(kind)), 'expense kind is unknown'],
    [!isAmount(amountOriginal), 'amountOriginal must be a number'],
    [!isAmount(fxRate) || fxRate === 0, 'fxRate must be a number above 0'],
    [
      !isAmount(taxRate) || Number(taxRate ?? 0) < 0 || Number(taxRate ?? 0) > 100,
      'taxRate must be from 0 to 100',
    ],
  )
  // Only `undefined` skips the e-invoice; a `null` goes to its check.
  return shape.valid && eInvoice !== undefined ? validateEInvoiceSubobject(eInvoice) : shape
}

function validateTravel({ travel, amountEur }: Expense): Verdict {
  // The fallback lets a missing trip reach the first rule below instead of failing here.
  const { startAt, endAt, computedBreakdown } = travel ?? {}
  // Start and end compare as they are, and equal ones pass. A total that has been computed must
  // match `amountEur` exactly; without one that rule rests.
  return firstOf(
    [!travel, 'travel is missing'],
    [!startAt || !endAt, 'the trip needs a start and an end'],
    [!!startAt && !!endAt && endAt < startAt, 'the trip ends before it starts'],
    [
      computedBreakdown?.total !== undefined && computedBreakdown.total !== amountEur,
      'the total of the trip and its amount differ',
    ],
  )
}

export function validateExpenseCreate(expense: Expense, { currentUid }: ExpenseContext): Verdict {
  const shape = validateExpense(expense)
  if (!shape.valid) return shape
  // A trip must state both 'EUR' and a tax rate of 0; leaving either out is refused.
  if (expense.kind === 'travel') {
    const trip = validateTravel(expense)
    if (!trip.valid) return refused(`kind='travel' requires a valid travel sub-object: ${trip.reason}`)
    if (expense.currencyOriginal !== 'EUR')
      return refused("kind='travel' rows must have currencyOriginal='EUR'")
    if (expense.taxRate !== 0)
      return refused("kind='travel' rows must have taxRate=0 (per-diems are tax-free up to BMF rate)")
  }
  return firstOf(
    [expense.status !== 'draft', "new expense must start in status 'draft'"],
    [expense.uid !== currentUid, 'expense owner uid must match the current actor uid'],
  )
}

export function validateExpenseUpdate({
  existing,
  updates,
  context,
}: {
  existing: Expense
  updates: Partial<Expense>
  context: ExpenseContext
}): Verdict {
  const shape = validateExpense(existing)
  if (!shape.valid) return refused(`existing row is invalid: ${shape.reason}`)
  const { kind, status = 'draft', uid, linkedProjectId } = existing
  // Naming the same kind again is no change and passes.
  if (updates.kind && updates.kind !== kind) return refused('kind is immutable after create')
  const { projectOwnerUid, currentUid } = context
  const { validNextStatuses, isExpenseOwner, isProjectOwner } = computeStatusContext({
    status,
    expenseOwnerUid: uid,
    linkedProjectId,
    projectOwnerUid,
    currentUid,
  })
  const next = updates.status
  // Repeating the present status isn't a step and needs no permission here. Somebody without a
  // role has no steps, so a new status from them ends with this reason and not the next one.
  if (next && next !== status && !validNextStatuses.some((allowed) => allowed.status === next))
    return refused(`status transition "${status}" → "${next}" is not allowed for this actor`)
  if (!isExpenseOwner && !isProjectOwner) {
    return refused(
      'update not allowed — only the expense owner or the linked project owner can edit this row',
    )
  }
  // What counts is that a locked field is named, even with its old value. An update that also sets
  // the status to 'draft' may change such fields at once: `{ status: 'draft', amountOriginal: 5 }`
  // passes for the owner of a final expense of their own.
  const locked =
    status !== 'draft' && next !== 'draft' && lockedExpenseFields.find((field) => field in updates)
  if (locked)
    return refused(`field "${locked}" is locked at status "${status}" — revert to draft first to edit`)
  if ('travel' in updates && kind === 'travel') {
    // Checked as merged, because a new trip total has to fit the amount that will stand after the
    // update, whether that is sent along or already there.
    const trip = validateTravel({ ...existing, ...updates })
    if (!trip.valid) return refused(`travel update rejected: ${trip.reason}`)
  }
  return valid
}
