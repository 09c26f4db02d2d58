import { actingUid } from '@/data/auth'
import {
  buildRecurringExpenseDrafts,
  buildRecurringExpenseSchedule,
  dueExpenseCycles,
  type RecurringExpenseInput,
} from '@/data/billing'
import { keepReceipt } from '@/data/receipts/services/receiptFiles'
import { expenses } from '@/data/records/expenses'
import { type RecurringExpenseSchedule, recurringExpenses } from '@/data/records/recurringExpenses'
import { stampActive } from '../companies/scopeNow'
import {
  addRecord,
  getRecord,
  getRecords,
  inOneStep,
  loadRecords,
  removeRecord,
  updateRecord,
  whenCaughtUp,
} from '../records'
import { failureOf, type ReceiptFailure } from './receipts'

/** A new schedule, or what was changed of one. */
export function saveExpenseSchedule(id: string | undefined, input: RecurringExpenseInput): void {
  const existing = id ? getRecord(recurringExpenses, id) : undefined
  const schedule = buildRecurringExpenseSchedule(existing, input)
  if (existing) updateRecord(recurringExpenses, existing.id, schedule)
  else addRecord(recurringExpenses, { ...stampActive(schedule), ...(id && { id }) })
}

/** Stops a schedule, or lets it go on. */
export const pauseExpenseSchedule = ({ id, isActive }: RecurringExpenseSchedule) =>
  updateRecord(recurringExpenses, id, { isActive: isActive === false })

/** Deletes a schedule. Its drafts stay, and with them the file that they share. */
export const deleteExpenseSchedule = (id: string): void => removeRecord(recurringExpenses, id)

/** The contract or standing invoice that goes with each draft, or why it can't. */
export async function prepareScheduleAttachment(
  file: File,
  scheduleId: string,
): Promise<{ attachment: RecurringExpenseInput['attachment'] } | { failure: ReceiptFailure }> {
  try {
    const kept = await keepReceipt(file, scheduleId)
    return {
      attachment: {
        url: kept.attachmentUrl,
        mimeType: kept.attachmentMimeType,
        bytes: kept.attachmentBytes,
        sha256: kept.attachmentSha256,
      },
    }
  } catch (error) {
    return { failure: failureOf(error) }
  }
}

/** Writes the drafts that have come due, of all companies. Answers how many. */
export async function writeDueExpenses(today: string): Promise<number> {
  await Promise.all([loadRecords(expenses), whenCaughtUp()])
  let count = 0
  inOneStep(() => {
    for (const schedule of getRecords(recurringExpenses)) {
      const { due, next } = dueExpenseCycles(schedule, today)
      if (!due.length) continue
      const drafts = buildRecurringExpenseDrafts(schedule, due, actingUid())
      for (const draft of drafts) {
        // A draft that somebody has deleted stays deleted.
        if (getRecord(expenses, draft.id)) continue
        addRecord(expenses, draft, { isAutomatic: true })
        count += 1
      }
      const generated = new Set([...(schedule.generatedExpenseIds ?? []), ...drafts.map(({ id }) => id)])
      updateRecord(
        recurringExpenses,
        schedule.id,
        {
          nextRunDate: next,
          occurrenceCount: (schedule.occurrenceCount ?? 0) + due.length,
          generatedExpenseIds: [...generated],
        },
        { isAutomatic: true },
      )
    }
  })
  return count
}
