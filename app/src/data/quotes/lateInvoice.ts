import { dayNumber } from '@common/wallTime'
import { addMonths } from '@/data/invoices'
import type { Quote } from '@/data/records/customerQuotes'

/** The law gives six calendar months from the last day of the service. */
export const isLateForInvoice = ({ leistungsdatumEnd: end }: Quote, today: string): boolean =>
  !!end && dayNumber(today) > dayNumber(addMonths(end, 6))
