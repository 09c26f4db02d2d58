import { wallTimeOf } from '@common/wallTime'
import type { Invoice } from '@/data/records/invoices'

/** German books keep German days, wherever their owner is. */
export const dayOf = (time: string | null | undefined): string =>
  !time || time.length <= 10 ? (time ?? '') : wallTimeOf(new Date(time), 'Europe/Berlin').day

/** Whether a credit note has made the payment of its invoice smaller: nothing goes back for what nobody has paid. */
export const isSetOff = (
  { creditSettlement, invoiceDate }: Invoice,
  { paidAt }: Pick<Invoice, 'paidAt'> = {},
): boolean => creditSettlement?.kind !== 'refund' && !(paidAt && dayOf(paidAt) < dayOf(invoiceDate))
