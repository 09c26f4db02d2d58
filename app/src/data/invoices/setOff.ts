import { wallTimeOf } from '@common/wallTime'
import type { Invoice } from '@/data/records/invoices'
import { settledIn } from './wholePayment'

/** German books keep German days, wherever their owner is. */
export const dayOf = (time: string | null | undefined): string =>
  !time || time.length <= 10 ? (time ?? '') : wallTimeOf(new Date(time), 'Europe/Berlin').day

function wasPaidBefore({ invoiceDate, finalizedAt }: Invoice, invoice: Invoice): boolean {
  if (!invoice.paidAt) return false
  const paidOn = dayOf(invoice.paidAt)
  const creditedOn = dayOf(invoiceDate)
  if (paidOn !== creditedOn) return paidOn < creditedOn
  // On the same day it counts what somebody has noted first.
  const notedAt = settledIn(invoice)?.at
  return !!notedAt && !!finalizedAt && notedAt < finalizedAt
}

/** Whether a credit note has made the payment of its invoice smaller: nothing goes back for what nobody has paid. */
export const isSetOff = (note: Invoice, invoice?: Invoice): boolean =>
  note.creditSettlement?.kind !== 'refund' && !(invoice && wasPaidBefore(note, invoice))
