import { dayNumber, toDay } from '@common/wallTime'

const daysOf: Readonly<Record<string, number>> = {
  due_on_receipt: 0,
  net7: 7,
  net14: 14,
  net30: 30,
  net60: 60,
}

export const PAYMENT_TERMS = [...Object.keys(daysOf), 'custom']

interface PaymentTerms {
  /** "YYYY-MM-DD" */
  invoiceDate?: unknown
  preset?: string | undefined
  customDueDate?: string | null | undefined
}

/** The day on which an invoice is due; null where nobody can say. */
export function computeDueDate({ invoiceDate, preset = '', customDueDate }: PaymentTerms): string | null {
  if (preset === 'custom') return customDueDate || null
  const day = dayNumber(invoiceDate)
  const days = Object.hasOwn(daysOf, preset) ? daysOf[preset] : undefined
  return days === undefined || Number.isNaN(day) ? null : toDay(day + days)
}
