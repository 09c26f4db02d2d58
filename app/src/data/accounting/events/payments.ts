import { roundMoney } from '@common/money'
import { linkedPayments, linksByDocument, shareOut, standingLinks } from '@/data/banking/matching/settlement'
import { isRateDifference } from '@/data/invoices'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import { compareTexts } from '@/shared/utils/compareTexts'
import type { TaxBooks } from './taxEvent'

/** Money that moved for a document. Above 0 it came nearer to being settled. */
export interface Payment {
  day: string
  amount: number
  /** Written off with it. */
  discount: number
  isConverted?: boolean
  /** Whether the money went through a till. */
  isCash?: boolean
}

type LinkedPayments = (kind: 'invoice' | 'expense', document: Invoice | Expense) => readonly Payment[]

/** What bank lines say of each document. A reminder stands for its invoice. */
export function readLinkedPayments({
  bankTransactionLinks = [],
  bankTransactions = [],
  expenses = [],
}: TaxBooks): LinkedPayments {
  if (!bankTransactionLinks.length) return () => []
  const lines = new Map(bankTransactions.map((line) => [line.id, line]))
  const lineOf = (id: string) => lines.get(id)
  const standing = standingLinks(bankTransactionLinks, expenses)
  const links = linksByDocument(shareOut(bankTransactionLinks, lineOf, standing))
  return (kind, document) =>
    linkedPayments(kind, links.get(`${kind} ${document.id}`) ?? [], lineOf, document).filter(
      (payment) => payment !== null,
    )
}

/** A payment as somebody entered it. */
interface EnteredPayment
  extends Pick<Payment, 'day' | 'amount' | 'isCash'>,
    Partial<Pick<Payment, 'discount'>> {
  /** What of the document was owed on that day, and taken back since: it was paid all the same. */
  creditedLater?: number
}

interface Settlement {
  /** What has to be paid in all; below 0 where money goes back. */
  owed: number
  linked: readonly Payment[]
  /** Payments as somebody entered them, with their days. */
  manual?: readonly EnteredPayment[]
  /** When the rest was settled; null while it is open. */
  restOn: string | null
  /** The rest went through a till. */
  isRestCash?: boolean
  /** More may have come in than was owed; else what goes beyond it doesn't count. */
  mayExceed?: boolean
}

/**
 * All payments of a document by day. What somebody entered by hand and the bank shows as well counts once: the bank
 * knows the day.
 */
export function settle({
  owed,
  linked,
  manual = [],
  restOn,
  isRestCash = false,
  mayExceed,
}: Settlement): Payment[] {
  const sign = owed < 0 ? -1 : 1
  // What goes back once all was settled leaves nothing to be paid anew.
  const isRefund = ({ day, amount }: Payment) => restOn !== null && day > restOn && sign * amount < 0
  let open = roundMoney(
    linked.reduce(
      (rest, payment) => (isRefund(payment) ? rest : rest - payment.amount - payment.discount),
      owed,
    ),
  )
  const entered: Payment[] = []
  const take = (day: string, wanted: number, isCash = false, kept = 0, creditedLater = 0) => {
    const left = Math.max(0, sign * open + creditedLater)
    const discount = sign * Math.min(kept, left)
    const amount = sign * Math.min(sign * wanted, left - Math.abs(discount))
    if (!amount && !discount) return
    entered.push({ day, amount: roundMoney(amount), discount, ...(isCash && { isCash }) })
    open = roundMoney(open - amount - discount)
  }
  for (const { day, amount, isCash, discount, creditedLater } of manual)
    take(day, sign * Math.abs(amount), isCash, discount, creditedLater)
  // What the exchange rate has taken of a payment never came.
  const isLost = linked.some(({ isConverted }) => isConverted) && isRateDifference(open, owed - open)
  if (restOn && !isLost && !(mayExceed && sign * open < 0)) take(restOn, open, isRestCash)
  return [...linked, ...entered].sort((one, other) => compareTexts(one.day, other.day))
}
