import type { Expense } from '@/data/records/expenses'
import { buildExpense } from '../expenses/expenseStore'
import type { SpesenBreakdown, SpesenInput } from './spesenTrip'

interface Ownership {
  currentUid: string
  /** The day of the timesheet on which the trip ended. */
  linkedTimeEntryId?: string | null
  linkedProjectId?: string | null
  description?: string
  categoryId?: string
}

/** One expense for a whole trip, with all that it was computed from: a later rate card never changes it. */
export function materializeAsExpense(
  input: SpesenInput,
  breakdown: SpesenBreakdown,
  { currentUid, ...links }: Ownership,
): Expense {
  const { lodging, ...trip } = input
  return buildExpense(
    {
      ...links,
      kind: 'travel',
      occurredAt: input.endAt.slice(0, 10),
      amountOriginal: breakdown.total,
      currencyOriginal: 'EUR',
      fxRate: 1,
      taxRate: 0,
      autoSource: 'spesenTrip',
      travel: {
        ...trip,
        ...(lodging.mode !== 'none' && { lodging }),
        rateCardYear: Number(input.startAt.slice(0, 4)),
        computedBreakdown: breakdown,
      },
    },
    { currentUid },
  )
}
