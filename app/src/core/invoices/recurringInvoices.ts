import { actingUid } from '@/data/auth'
import {
  buildRecurringInvoiceDrafts,
  computeDueCycles,
  createScheduleFromInvoice,
  type RecurringInvoiceSchedule,
} from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { preferences } from '@/data/records/preferences'
import { reportInfo } from '@/shared/services/logger'
import { nowIso } from '@/shared/utils/plain'
import {
  addRecord,
  getRecord,
  getSingle,
  inOneStep,
  loadRecords,
  updateSingle,
  whenCaughtUp,
} from '../records'

type Schedules = readonly RecurringInvoiceSchedule[]

const edit = (change: (schedules: Schedules) => Schedules, isAutomatic = false) =>
  updateSingle(
    preferences,
    (own) => ({ ...own, recurringInvoices: [...change(own.recurringInvoices ?? [])] }),
    { isAutomatic },
  )

export function addSchedule(
  invoice: Invoice,
  options: Parameters<typeof createScheduleFromInvoice>[1],
): RecurringInvoiceSchedule {
  const schedule = createScheduleFromInvoice(invoice, options, { companyId: invoice.companyId })
  edit((schedules) => [...schedules, schedule])
  return schedule
}

export const updateSchedule = (id: string, changes: Partial<RecurringInvoiceSchedule>): void =>
  edit((schedules) =>
    schedules.map((schedule) =>
      schedule.id === id ? { ...schedule, ...changes, updatedAt: nowIso() } : schedule,
    ),
  )

/** Deletes a schedule. Its drafts stay. */
export const deleteSchedule = (id: string): void =>
  edit((schedules) => schedules.filter((schedule) => schedule.id !== id))

/** Writes the drafts that have come due, of all companies. Answers how many. */
export async function writeDueInvoices(today: string): Promise<number> {
  await Promise.all([loadRecords(invoices), whenCaughtUp()])
  let count = 0
  inOneStep(() => {
    for (const schedule of getSingle(preferences).recurringInvoices ?? []) {
      const { due, next } = computeDueCycles(schedule, today)
      if (!due.length) continue
      const drafts = buildRecurringInvoiceDrafts(schedule, due, actingUid())
      for (const { sourcePayload: _, ...draft } of drafts) {
        if (getRecord(invoices, draft.id)) continue
        addRecord(invoices, draft, { isAutomatic: true })
        count++
      }
      edit(
        (schedules) =>
          schedules.map((current) =>
            current.id === schedule.id
              ? {
                  ...current,
                  nextRunDate: next,
                  occurrenceCount: schedule.occurrenceCount + due.length,
                  generatedInvoiceIds: [...current.generatedInvoiceIds, ...drafts.map(({ id }) => id)],
                }
              : current,
          ),
        true,
      )
      if (next <= today) {
        reportInfo({
          message: `More invoices are due than are written at once: ${schedule.name} goes on next time`,
          source: 'writeDueInvoices',
        })
      }
    }
  })
  return count
}
