import { addMonths, computeDueCycles, isScheduleOver } from '@/data/invoices/recurringSchedule'
import type { Expense } from '@/data/records/expenses'
import type { RecurringExpenseSchedule } from '@/data/records/recurringExpenses'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'
import { splitGrossByTaxRate } from '../expenses/expenseAmounts'
import { buildExpense } from '../expenses/expenseStore'
import {
  type RecurringExpenseErrors,
  type RecurringExpenseInput,
  templateSeedFromInput,
  validateRecurringExpenseInput,
} from './recurringInput'

export class ScheduleValidationError extends Error {
  override name = 'ScheduleValidationError'
  readonly errors: RecurringExpenseErrors
  constructor(errors: RecurringExpenseErrors) {
    super(`Not a schedule: ${Object.values(errors).join(', ')}`)
    this.errors = errors
  }
}

type Rhythm = Pick<RecurringExpenseSchedule, 'cadence' | 'intervalMonths'>

const monthsOf = ({ cadence = 'monthly', intervalMonths }: Rhythm): number =>
  ({ monthly: 1, quarterly: 3, yearly: 12, custom: Math.max(1, Math.trunc(intervalMonths ?? 1)) })[cadence]

/** The first day of the rhythm after the last one for which there was a draft. */
function nextRunOf(input: RecurringExpenseInput, existing: RecurringExpenseSchedule | undefined): string {
  const start = input.startDate ?? ''
  const count = Number(existing?.occurrenceCount) || 0
  if (!existing || !count) return start
  const { startDate = start, nextRunDate } = existing
  let months = monthsOf(existing) * count
  if (nextRunDate) {
    for (months = 0; addMonths(startDate, months) < nextRunDate; ) months++
  }
  const last = addMonths(startDate, months - monthsOf(existing))
  let index = 0
  while (addMonths(start, index * monthsOf(input)) <= last) index++
  return addMonths(start, index * monthsOf(input))
}

/** A new schedule, or one with what was entered. Throws what is wrong with it. */
export function buildRecurringExpenseSchedule(
  existing: RecurringExpenseSchedule | null | undefined,
  input: RecurringExpenseInput,
  { nowIso: now = nowIso() } = {},
): RecurringExpenseSchedule {
  const { valid, errors } = validateRecurringExpenseInput(input)
  if (!valid) throw new ScheduleValidationError(errors)
  return {
    ...existing,
    id: existing?.id ?? generateId(),
    templateSeed: templateSeedFromInput(input),
    cadence: input.cadence,
    intervalMonths: input.cadence === 'custom' ? input.intervalMonths : undefined,
    startDate: input.startDate,
    endDate: input.endDate || null,
    maxOccurrences: input.maxOccurrences || null,
    occurrenceCount: Number(existing?.occurrenceCount) || 0,
    nextRunDate: nextRunOf(input, existing ?? undefined),
    isActive: existing?.isActive !== false,
    companyId: existing?.companyId ?? null,
    generatedExpenseIds: existing?.generatedExpenseIds ?? [],
    createdAt: existing?.createdAt ?? now,
    updatedAt: now,
  }
}

/** A schedule as the rhythm of invoices wants it. */
const asCycle = (schedule: RecurringExpenseSchedule) => ({
  cadence: 'custom' as const,
  intervalMonths: monthsOf(schedule),
  startDate: schedule.startDate ?? '',
  nextRunDate: schedule.nextRunDate ?? schedule.startDate ?? '',
  endDate: schedule.endDate ?? null,
  maxOccurrences: schedule.maxOccurrences ?? null,
  occurrenceCount: schedule.occurrenceCount ?? 0,
  isActive: schedule.isActive !== false,
})

/** The days for which drafts are due, today among them, and the one that comes next. */
export const dueExpenseCycles = (schedule: RecurringExpenseSchedule, today: string) =>
  schedule.startDate ? computeDueCycles(asCycle(schedule), today) : { due: [], next: '' }

export const isExpenseScheduleOver = (schedule: RecurringExpenseSchedule): boolean =>
  isScheduleOver(asCycle(schedule))

/** One draft for each day. Their ids follow from schedule and day, so that two devices make one. */
export function buildRecurringExpenseDrafts(
  { id, templateSeed, companyId = null }: RecurringExpenseSchedule,
  cycleDates: readonly string[],
  currentUid: string | null | undefined,
): Expense[] {
  if (!templateSeed || !currentUid) return []
  const { attachment, fxRate = 1, ...seed } = templateSeed
  return cycleDates.map((day) => ({
    ...buildExpense(
      {
        ...seed,
        ...splitGrossByTaxRate(seed.amountOriginal, seed.taxRate),
        kind: 'manual',
        fxRate,
        occurredAt: day,
        autoSource: 'recurring',
        recurringScheduleId: id,
        recurringCycleDate: day,
        ...(attachment && {
          attachmentUrl: attachment.url,
          ...(attachment.mimeType && { attachmentMimeType: attachment.mimeType }),
          ...(attachment.bytes !== undefined && { attachmentBytes: attachment.bytes }),
          ...(attachment.sha256 && { attachmentSha256: attachment.sha256 }),
        }),
      },
      { currentUid },
    ),
    id: stableId(`expense of schedule ${id}, ${day}`),
    companyId,
  }))
}
