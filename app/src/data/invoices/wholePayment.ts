import { roundMoney } from '@common/money'
import type { Invoice } from '@/data/records/invoices'
import { isEqual } from '@/shared/utils/difference'
import { stableId } from '@/shared/utils/stableId'
import { openAmountOf } from './openAmount'

/** What payments that somebody entered have settled, with what was kept for paying early. */
export const settledBy = (parts: readonly { amount: number; discount?: number }[] = []): number =>
  parts.reduce((sum, { amount, discount = 0 }) => sum + amount + discount, 0)

/** The payment that settled an invoice, where another device had noted a part. */
export const wholePaymentId = ({ id }: Pick<Invoice, 'id'>): string => stableId(`${id} paid whole`)

/** The latest entry that says by hand that an invoice is paid. */
export const settledIn = ({ status, statusHistory = [] }: Invoice) => {
  const paid = statusHistory.findLast((entry) => entry.status === 'paid')
  return status === 'paid' && paid?.channel === 'manual' ? paid : undefined
}

/** What was open to whoever settled an invoice. Older versions didn't note it; credit notes may have made it less. */
const sumOfWhole = (payer: Invoice): number =>
  settledIn(payer)?.amount ?? roundMoney(openAmountOf({ ...payer, status: 'sent' }) + (payer.paidFees ?? 0))

/**
 * Somebody has taken back a part after the rest was settled: the invoice is open again, and what came in with the rest is a
 * part like others. `payer` is the invoice as it was settled.
 */
export function withRestAsPart(merged: Invoice, payer: Invoice = merged): Invoice {
  const { id, manualPayments = [] } = merged
  const { cashPayment, paidAt, paymentMethod, paymentReference } = payer
  const settled = settledIn(payer)?.id
  const amount = sumOfWhole(payer)
  const rest = {
    id: stableId(`${id} ${settled} rest`),
    amount,
    paidAt: paidAt ?? '',
    ...(paymentMethod && { paymentMethod }),
    ...(cashPayment && { registerId: cashPayment.registerId }),
    ...(paymentReference && { note: paymentReference }),
  }
  return {
    ...merged,
    status: 'partially_paid',
    manualPayments: [...manualPayments, rest],
    statusHistory: merged.statusHistory?.map((event) =>
      event.id === settled ? { ...event, status: 'partially_paid' } : event,
    ),
    paidAt: null,
    cashPayment: null,
    paidFees: null,
    mahnungSettlementOnPayment: null,
  }
}

/** Whether undoing an earlier step has opened an invoice again that somebody had settled after it. */
const isUndoneBelow = ({ status, statusHistory = [] }: Invoice, payer: Invoice): boolean => {
  const settled = settledIn(payer)?.id
  return (
    status !== 'paid' &&
    status !== 'cancelled' &&
    statusHistory.some((entry) => entry.id === settled && entry.status === 'paid')
  )
}

/** What was settled stays so, unless the step that was undone had brought a part of it. */
function withLaterPayment(merged: Invoice, payer: Invoice): Invoice {
  const { paidAmount = 0, manualPayments = [] } = payer
  const isPartGone =
    paidAmount !== (merged.paidAmount ?? 0) || !isEqual(manualPayments, merged.manualPayments ?? [])
  return isPartGone ? withRestAsPart(merged, payer) : { ...merged, status: 'paid' }
}

/**
 * Whoever marks an invoice as paid means all that is open, and that is kept as the rest beside its parts. A part that
 * another device has noted meanwhile would make less of it, so it becomes a payment with a sum of its own.
 */
export function withWholePayment(merged: Invoice, sides: readonly Invoice[]): Invoice {
  const { manualPayments = [], paidAt, paymentMethod } = merged
  const id = wholePaymentId(merged)
  const entry = settledIn(merged)
  if (!entry) {
    const settled = sides.find((side) => isUndoneBelow(merged, side))
    if (settled) return withLaterPayment(merged, settled)
    const parts = manualPayments.filter((part) => part.id !== id)
    return parts.length < manualPayments.length ? { ...merged, manualPayments: parts } : merged
  }
  const payer = sides.find((side) => settledIn(side)?.id === entry.id)
  const known = new Set(payer?.manualPayments?.map((part) => part.id))
  const isGone = (part: { id: string }) =>
    part.id !== id && manualPayments.every((other) => other.id !== part.id)
  const takenBack = payer?.manualPayments?.filter(isGone)
  if (payer && takenBack?.length) return withRestAsPart(merged, payer)
  // Cash and early payments have a sum already.
  const hasSum = merged.cashPayment || manualPayments.some((part) => part.id === id || part.discount)
  if (!payer || !paidAt || hasSum || manualPayments.every((part) => known.has(part.id))) return merged
  const amount = sumOfWhole(payer)
  if (!amount) return merged
  const whole = { id, amount, paidAt, ...(paymentMethod && { paymentMethod }) }
  return { ...merged, manualPayments: [...manualPayments, whole] }
}
