import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import type { Invoice } from '@/data/records/invoices'
import { nowIso } from '@/shared/utils/plain'
import { sharedId, stableId } from '@/shared/utils/stableId'
import { isRateDifference } from './euros'
import { applyMarkPaid, type ManualPayment, withHistory } from './lifecycle'
import { openAmountOf } from './openAmount'
import { settledBy, settledIn, wholePaymentId } from './wholePayment'

type EnteredPart = NonNullable<Invoice['manualPayments']>[number]

interface Payment extends ManualPayment {
  /** All that is open where it is missing. */
  amount?: number | undefined
  /** What the customer kept for paying early. With the amount it settles the invoice. */
  discount?: number
}

const partOf = (
  id: string,
  amount: number,
  { paidAt, paymentMethod, registerId, reference }: ManualPayment,
): EnteredPart => ({
  id,
  amount,
  paidAt,
  paymentMethod,
  ...(paymentMethod === 'cash' && registerId && { registerId }),
  ...(reference && { note: reference }),
})

/** The till gets what was paid, and not what the invoice was over. Two devices that note it write one payment. */
function paidEarly(
  invoice: Invoice,
  { amount, discount, ...payment }: ManualPayment & { amount: number; discount: number },
): Invoice {
  const part = { ...partOf(stableId(`${invoice.id} paid early`), amount, payment), discount }
  return {
    ...applyMarkPaid(invoice, { ...payment, registerId: null }),
    paidAmount: roundMoney(amount + discount),
    manualPayments: [part],
  }
}

/** Less than what is open leaves the rest to be paid. Each part keeps its day: by that it is taxed. */
export function applyPayment(
  invoice: Invoice,
  { amount, discount = 0, ...payment }: Payment,
  invoices: readonly Invoice[] = [],
): Invoice {
  if (amount !== undefined && discount) return paidEarly(invoice, { ...payment, amount, discount })
  if (amount === undefined || amount >= openAmountOf(invoice, invoices))
    return applyMarkPaid(invoice, payment, invoices)
  const at = nowIso()
  const { paymentMethod } = payment
  const id = sharedId(`${invoice.id} ${payment.paidAt} ${amount}`, invoice.manualPayments)
  const part = partOf(id, amount, payment)
  const paid: Invoice = {
    ...invoice,
    status: 'partially_paid',
    paidAmount: roundMoney((invoice.paidAmount ?? 0) + amount),
    manualPayments: [...(invoice.manualPayments ?? []), part],
    updatedAt: at,
  }
  const entry = { status: 'partially_paid' as const, at, byUid: invoice.ownerUid, channel: 'manual' }
  return withHistory(paid, { ...entry, paymentMethod })
}

/** What somebody has noted as all that was open, beside which another device may have noted a part. */
export const fullPaymentOf = (invoice: Invoice) =>
  invoice.cashPayment?.amount
    ? invoice.cashPayment
    : invoice.manualPayments?.find(({ id }) => id === wholePaymentId(invoice))

/** How much more than an invoice asks for two devices have noted: the full sum and a part of it, or too many parts. */
export function overpaidBy(invoice: Invoice, invoices: readonly Invoice[] = []): number {
  const { status, manualPayments = [], paidAmount = 0, paidFees } = invoice
  const full = fullPaymentOf(invoice)
  if (status !== 'paid' || !manualPayments.length) return 0
  // A credit note that came later gives its money back by itself.
  const paidOn = settledIn(invoice)?.at ?? ''
  const earlier = invoices.filter(({ finalizedAt }) => !finalizedAt || finalizedAt < paidOn)
  const owed = openAmountOf({ ...invoice, status: 'sent', paidAmount: 0 }, earlier) + (paidFees ?? 0)
  // Cash of 0 was said to be the rest: then somebody has looked at it.
  if (!full) return invoice.cashPayment ? 0 : Math.max(0, roundMoney(settledBy(manualPayments) - owed))
  const before = Math.max(paidAmount, settledBy(manualPayments.filter((part) => part !== full)))
  // What older versions noted in full may not know of credit notes.
  return Math.max(0, roundMoney(before + Math.min(full.amount, owed) - owed))
}

/** The invoice once somebody has said that the full payment was only what the parts had left open. */
export function withRestOnly(invoice: Invoice, invoices: readonly Invoice[] = []): Invoice {
  const { cashPayment, manualPayments = [] } = invoice
  // Below 0 the till would pay out what never came in.
  const amount = Math.max(0, roundMoney((cashPayment?.amount ?? 0) - overpaidBy(invoice, invoices)))
  return {
    ...invoice,
    ...(cashPayment && { cashPayment: { ...cashPayment, amount } }),
    manualPayments: manualPayments.filter(({ id }) => id !== wholePaymentId(invoice)),
    updatedAt: nowIso(),
  }
}

/** What has happened to an invoice. A part that somebody entered is told by its payment, which names the amount. */
export const shownHistory = ({
  status,
  statusHistory = [],
  manualPayments = [],
}: Invoice): NonNullable<Invoice['statusHistory']> =>
  statusHistory.filter(
    (entry) =>
      (entry.status !== 'pending' || status === 'pending') &&
      !(entry.status === 'partially_paid' && entry.channel === 'manual' && manualPayments.length),
  )

const daysBetween = (one: string, other: string) =>
  Math.abs(dayNumber(one.slice(0, 10)) - dayNumber(other.slice(0, 10)))
/** Somebody notes a payment when they hear of it, and a bank may need a weekend. */
const mostDaysApart = 10

/** The parts that no bank line shows as well. What is the same money counts once, and the bank knows its day. */
export function partsBesideBank(
  { manualPayments = [] }: Pick<Invoice, 'manualPayments'>,
  bankPayments: readonly { day: string; amount: number; isConverted?: boolean }[],
): NonNullable<Invoice['manualPayments']> {
  const shown = [...bankPayments]
  return manualPayments.filter(({ amount, paidAt, paymentMethod }) => {
    if (paymentMethod === 'cash') return true
    const place = shown.findIndex(
      (payment) =>
        (payment.amount === amount ||
          (payment.isConverted && isRateDifference(payment.amount - amount, amount))) &&
        daysBetween(payment.day, paidAt) <= mostDaysApart,
    )
    if (place >= 0) shown.splice(place, 1)
    return place < 0
  })
}

/** Bank payments with the discount that somebody had noted of the same money: the bank doesn't know it. */
export function withNotedDiscounts<Shown extends { day: string; amount: number; discount: number }>(
  invoice: Pick<Invoice, 'manualPayments'>,
  bankPayments: readonly Shown[],
): Shown[] {
  const beside = partsBesideBank(invoice, bankPayments)
  const noted = (invoice.manualPayments ?? []).filter((part) => part.discount && !beside.includes(part))
  return bankPayments.map((payment) => {
    const part = payment.discount ? undefined : noted.find(({ amount }) => amount === payment.amount)
    return part?.discount ? { ...payment, discount: part.discount } : payment
  })
}
