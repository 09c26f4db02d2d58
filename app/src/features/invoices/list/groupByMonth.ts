import { groupBy } from '@common/groupBy'
import type { Invoice } from '@/data/records/invoices'

/** "2026-02"; drafts without a date stand where they were begun. */
export const monthOf = ({ invoiceDate, createdAt }: Invoice): string =>
  (invoiceDate || createdAt || '').slice(0, 7)

/** The latest month first. Drafts don't count yet, and what was cancelled is taken back by its cancellation. */
export const groupByMonth = (invoices: readonly Invoice[]) =>
  [...groupBy(invoices, monthOf)]
    .sort(([one], [other]) => (one < other ? 1 : -1))
    .map(([month, entries]) => ({ month, entries }))
