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

interface Shown {
  day: string
  amount: number
  isConverted?: boolean
}

const isNear = ({ day }: Shown, { paidAt }: EnteredPart) => daysBetween(day, paidAt) <= mostDaysApart

/** Of more there are too many sums, and one of them fits by chance. */
const mostInSum = 6

/** Several that add up to an amount; none where no sum fits. */
function addingUpTo<Part extends { amount: number }>(wanted: number, parts: readonly Part[]): Part[] {
  const find = (left: number, place: number, found: Part[]): Part[] => {
    if (found.length > 1 && !left) return found
    const part = parts[place]
    if (!part || parts.length > mostInSum) return []
    const withIt = find(roundMoney(left - part.amount), place + 1, [...found, part])
    return withIt.length ? withIt : find(left, place + 1, found)
  }
  return find(wanted, 0, [])
}

/** The parts that no bank line shows as well. What is the same money counts once, and the bank knows its day. */
export function partsBesideBank(
  { manualPayments = [] }: Pick<Invoice, 'manualPayments'>,
  bankPayments: readonly Shown[],
): NonNullable<Invoice['manualPayments']> {
  const shown = new Set(bankPayments)
  const beside = new Set(manualPayments)
  const fits = (payment: Shown, part: EnteredPart) =>
    payment.amount === part.amount ||
    (payment.isConverted && isRateDifference(payment.amount - part.amount, part.amount))
  const isTransfer = ({ paymentMethod }: EnteredPart) => paymentMethod !== 'cash'
  for (const part of manualPayments.filter(isTransfer)) {
    const same = [...shown].find((payment) => fits(payment, part) && isNear(payment, part))
    if (!same) continue
    shown.delete(same)
    beside.delete(part)
  }
  // Somebody has noted several transfers as one sum, or one in several parts. A discount belongs to a whole payment.
  const isPlain = (part: EnteredPart) => isTransfer(part) && !part.discount
  for (const part of [...beside].filter(isPlain)) {
    const payments = addingUpTo(
      part.amount,
      [...shown].filter((payment) => isNear(payment, part)),
    )
    for (const payment of payments) shown.delete(payment)
    if (payments.length) beside.delete(part)
  }
  for (const payment of shown) {
    const near = [...beside].filter((part) => isPlain(part) && isNear(payment, part))
    for (const part of addingUpTo(payment.amount, near)) beside.delete(part)
  }
  return [...beside]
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
