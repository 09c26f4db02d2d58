import { roundMoney } from '@common/money'
import { isImportedRecord } from '@/data/accounting/import/isImportedRecord'
import { paidTotalOf, statusAfterPayment } from '@/data/billing'
import {
  isRateDifference,
  openAmountOf,
  partsBesideBank,
  settledBy,
  settledIn,
  withHistory,
  withRestAsPart,
} from '@/data/invoices'
import type { Expense, ExpenseStatus, ManualPayment } from '@/data/records/expenses'
import type { Invoice, InvoiceStatus } from '@/data/records/invoices'
import { nowIso } from '@/shared/utils/plain'
import { stableId } from '@/shared/utils/stableId'

interface Paid {
  amount: number
  day: string
  /** The payments that make up the amount. */
  payments?: readonly { day: string; amount: number; isConverted?: boolean }[]
}

const byPayments: readonly unknown[] = ['paid', 'partially_paid', 'reimbursed']
const sumOf = (payments: readonly { amount: number }[] = []) =>
  payments.reduce((sum, { amount }) => sum + amount, 0)

/** Whether somebody said that an invoice is paid, and the bank has never said otherwise. */
const isSettledByHand = ({ status, statusHistory = [] }: Invoice) => {
  const paid = statusHistory.findLast((entry) => entry.status === 'paid')
  return (status === 'paid' || (status === 'cancelled' && !!paid)) && paid?.channel !== 'bank'
}

/** Whether somebody has settled the rest beside payments of the bank, and one of these belongs to something else now. */
const hasLostPart = (invoice: Invoice, { amount }: Paid): boolean => {
  const ofBank = roundMoney((invoice.paidAmount ?? 0) - settledBy(invoice.manualPayments))
  return settledIn(invoice)?.amount !== undefined && Math.abs(ofBank) > Math.abs(amount)
}

/**
 * What exchange rates have kept of money that came and was all but for that difference. What goes back later is open again,
 * however little it is.
 */
function lostToRate(
  payments: NonNullable<Paid['payments']>,
  { before, sign, openAfter }: { before: number; sign: number; openAfter: (paid: number) => number },
): number {
  if (!payments.some(({ isConverted }) => isConverted)) return 0
  // The order of links differs between devices.
  const inOrder = payments.toSorted(
    (one, other) => one.day.localeCompare(other.day) || sign * (other.amount - one.amount),
  )
  let paid = before
  let lost = 0
  for (const { amount } of inOrder) {
    paid += amount
    if (sign * amount < 0) continue
    const open = openAfter(paid)
    lost = isRateDifference(open, paid) ? open : 0
  }
  return lost
}

/**
 * What an invoice from another program had been paid of there is known as a sum alone. It becomes a payment of its own
 * before those of the bank are added up.
 */
function withEarlierPart(invoice: Invoice): Invoice {
  const { id, paidAmount = 0, paidAmountUpdatedAt, manualPayments = [], paidAt, invoiceDate } = invoice
  const amount = roundMoney(paidAmount - settledBy(manualPayments))
  if (!isImportedRecord(invoice) || paidAmountUpdatedAt || !amount) return invoice
  const part = {
    id: stableId(`${id} taken over`),
    amount,
    paidAt: paidAt || invoiceDate || '',
    isTakenOver: true,
  }
  return { ...invoice, manualPayments: [part, ...manualPayments] }
}

/**
 * An invoice with what the bank has paid of it. The sum is always computed anew: two devices that each add a payment
 * would lose one. What goes beyond the total is no part of it, such as the fees of a reminder.
 */
export function withBankPayments(stored: Invoice, paid: Paid, invoices: readonly Invoice[]): Invoice {
  const lacksPart = hasLostPart(stored, paid)
  if (isSettledByHand(stored) && !lacksPart) return stored
  const invoice = withEarlierPart(lacksPart ? withRestAsPart(stored) : stored)
  const { total = 0, status, statusHistory = [] } = invoice
  const { payments = [] } = paid
  const entered = partsBesideBank(invoice, payments)
  const received = roundMoney(paid.amount + settledBy(entered))
  const upToTotal = (sum: number) => (total < 0 ? Math.max(total, sum) : Math.max(0, Math.min(total, sum)))
  const openAfter = (sum: number) =>
    openAmountOf({ ...invoice, status: 'sent', paidAmount: upToTotal(sum) }, invoices)
  const before = received - sumOf(payments)
  const lost = lostToRate(payments, { before, sign: total < 0 ? -1 : 1, openAfter })
  const paidAmount = received && upToTotal(roundMoney(received + lost))
  const isPaid = paidAmount !== 0 && !openAfter(paidAmount)
  const unpaid = statusHistory.findLast((entry) => !byPayments.includes(entry.status))?.status ?? 'sent'
  const reached: InvoiceStatus = isPaid ? 'paid' : paidAmount ? 'partially_paid' : unpaid
  // What was received for it may go back in parts, and its cancellation stands, whatever others have linked meanwhile.
  const next = status === 'cancelled' || invoice.cancelledByInvoiceId ? 'cancelled' : reached
  // A part that somebody entered may have come after those of the bank.
  const paidAt = isPaid ? ([paid.day, ...entered.map(({ paidAt }) => paidAt)].sort().at(-1) ?? null) : null
  const hasDay = !paid.amount || next !== 'paid' || paidAt === invoice.paidAt
  if (paidAmount === (invoice.paidAmount ?? 0) && next === status && hasDay) return stored
  const at = nowIso()
  const settled: Invoice = {
    ...invoice,
    paidAmount,
    paidAmountUpdatedAt: at,
    status: next,
    updatedAt: at,
    paidAt,
    ...(isPaid && paid.amount && { paymentMethod: 'bank_transfer' }),
    // What was said of its fees holds for that payment.
    ...(!isPaid &&
      invoice.mahnungSettlementOnPayment && { mahnungSettlementOnPayment: null, paidFees: null }),
  }
  return next === status
    ? settled
    : withHistory(
        settled,
        { status: next, at, byUid: invoice.ownerUid, channel: 'bank' },
        `${statusHistory.length} ${paidAmount}`,
      )
}

/** Marks the payments that somebody has noted and the bank shows as well. */
function besideBank(parts: readonly ManualPayment[], shown: Paid['payments'] = []): ManualPayment[] {
  const manualPayments = parts.map(({ id, amount, date, method = 'bank' }) => ({
    id,
    amount,
    paidAt: date,
    paymentMethod: method,
  }))
  const others = new Set(partsBesideBank({ manualPayments }, shown).map(({ id }) => id))
  return parts.map(({ isShownByBank: _, ...part }) =>
    others.has(part.id) ? part : { ...part, isShownByBank: true },
  )
}

/**
 * A draft stays one until somebody has looked at it. What was handed in is paid back by somebody else: that its owner has
 * paid the shop says nothing of that.
 */
const notByBank: readonly unknown[] = ['draft', 'submitted', 'approved', 'reimbursed']

/** An expense with what the bank paid of it. */
export function withBankCosts(expense: Expense, paid: Paid): Expense {
  const { amountEur: total = 0, status = 'draft', isVendorBill, statusEvents = [] } = expense
  const manualPayments = expense.manualPayments && besideBank(expense.manualPayments, paid.payments)
  const paidBefore = paidTotalOf({ ...expense, paidAmount: paid.amount, manualPayments })
  const missing = Math.max(0, roundMoney(Math.abs(total) - Math.abs(paidBefore)))
  const isLost =
    paid.payments?.some(({ isConverted }) => isConverted) && isRateDifference(missing, paidBefore)
  const paidAmount = isLost ? roundMoney(paid.amount + Math.sign(total) * missing) : paid.amount
  const context = { ...expense, total: Math.abs(total), userId: expense.uid }
  const reached = statusAfterPayment(
    context,
    Math.abs(paidTotalOf({ ...expense, paidAmount, manualPayments })),
  )
  const before = statusEvents.findLast(
    (event) => !event.deleted && !byPayments.includes(event.status),
  )?.status
  const isBack = reached === 'unchanged' && byPayments.includes(status) && !!expense.paidAmount
  // Somebody has opened a bill again after it was paid, to mend it.
  const isOpenedAgain = status === 'draft' && !!expense.paidAmount
  const next: ExpenseStatus =
    notByBank.includes(status) && (!isVendorBill || isOpenedAgain)
      ? status
      : isBack
        ? (before ?? 'final')
        : reached === 'unchanged'
          ? status
          : reached
  const isMarked = manualPayments?.some(
    ({ isShownByBank }, place) => isShownByBank !== expense.manualPayments?.[place]?.isShownByBank,
  )
  if (paidAmount === (expense.paidAmount ?? 0) && next === status && !isMarked) return expense
  const at = nowIso()
  const paidDiscount = paid.payments ? roundMoney(paid.amount - sumOf(paid.payments)) : 0
  // Each device that hears of a payment counts it.
  const id = stableId([expense.id, next, statusEvents.length, paidAmount].join(' '))
  const event = { id, status: next, at, ...(expense.uid && { byUid: expense.uid }) }
  return {
    ...expense,
    paidAmount,
    ...((paidDiscount || expense.paidDiscount) && { paidDiscount }),
    paidAmountUpdatedAt: at,
    updatedAt: at,
    ...(isMarked && { manualPayments }),
    ...(next !== status && { status: next, statusEvents: [...statusEvents, event] }),
  }
}
