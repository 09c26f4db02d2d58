/*
 * Turns money that moved into what the journal needs. For documents, paymentsOf reads the payments
 * out of the books, lets toPayment reshape them for the posting rule and remembers the list for
 * that books object, which therefore must not be changed in place afterwards. Entries a till has
 * of its own skip that step: cashPostingRule makes a journal entry of each directly, with a cash
 * leg and its counterpart on the other side.
 */
import { accountOf } from '@/data/billing'
import type { VatStatus } from '@/data/companies'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { JournalEntry } from '@/data/records/journalEntries'
import {
  accounts,
  inputVatAccountOf,
  outputVatAccountOf,
  ownersAccountsOf,
  revenueAccountOf,
} from '../../chart/accounts'
import { cashEvents, type MoneyMoved, readMoneyMoved, type TaxBooks } from '../../events'
import { createJournalEntry } from '../journal/journalEntry'
import { leg } from './legs'
import type { PostedPayment, RuleContext } from './rules'

/**
 * Keyed by the identity of the books, then by VAT status; the lists can be collected together with
 * their books.
 */
const known = new WeakMap<TaxBooks, Map<string, readonly PostedPayment[]>>()

/** What was paid of a document, as the posting rule takes it. */
function toPayment({ kind, id, name, reference, day, isCash, ...moved }: MoneyMoved): PostedPayment {
  const discount = moved.discount.reduce((sum, { net, vat }) => sum + net + vat, 0)
  // A discount may have a day of its own, on which no money moved.
  const sign = Math.sign(moved.amount || discount) || 1
  // A refund of -119 becomes an amount of 119 with isRefund set. Discounts, fee and exchange loss
  // are turned by the same sign, so they keep their relation to the amount.
  return {
    // One id for each day, so that a payment that changes after a lock is known again.
    id: [kind, id, day, ...(isCash ? ['cash'] : [])].join(':'),
    documentId: id,
    date: day,
    amount: sign * moved.amount,
    isRefund: sign < 0,
    direction: kind === 'invoice' ? 'incoming' : 'outgoing',
    cashAccount: isCash ? 'kasse' : 'bank',
    discountParts: moved.discount.map(({ rate, net, vat, owedVat }) => ({
      rate,
      net: sign * net,
      vat: sign * vat,
      ...(owedVat !== undefined && { owedVat: sign * owedVat }),
    })),
    fee: sign * moved.fee,
    lostToRate: sign * moved.lostToRate,
    belegfeld1: reference,
    description: `Zahlung ${[reference, name].filter(Boolean).join(' ') || id}`,
  }
}

/** All payments that documents know of, in whichever year. */
export function paymentsOf(money: TaxBooks, status: VatStatus): readonly PostedPayment[] {
  const lists = known.get(money) ?? new Map<string, readonly PostedPayment[]>()
  known.set(money, lists)
  // Callers may build the status anew each time, so it is compared by content, not by identity.
  const key = JSON.stringify(status)
  const payments = lists.get(key) ?? readMoneyMoved({ ...money, ...status }).map(toPayment)
  lists.set(key, payments)
  return payments
}

function counterAccountOf(type: 'deposit' | 'withdrawal' | 'transfer', hasShares?: boolean): string {
  if (type === 'transfer') return accounts.bank
  const { deposits, withdrawals } = ownersAccountsOf(hasShares)
  return type === 'deposit' ? deposits : withdrawals
}

/** Own entries of a till. What it only reflects is booked with its invoice or expense. */
export function cashPostingRule(
  entry: CashBookEntry,
  money: TaxBooks,
  { companyId, fiscalYearId, isKleinunternehmer: isSmallBusiness = false, hasShares, nowIso }: RuleContext,
): JournalEntry | null {
  const { id, type, direction, amountGross, entryDate, belegNr, description, sourceType } = entry
  if (sourceType !== 'native' || !amountGross) return null
  // Money going out is passed as a negative debit, which leg turns into a credit: 50 taken out
  // stands as 50 on the credit side of cash, and the counterpart is mirrored in the same way.
  const cash = leg(accounts.cash, 'soll', direction === 'in' ? amountGross : 0 - amountGross)
  // Income and expenses run through cashEvents to be split into net and VAT. The context already
  // holds the VAT status for the day of this entry, hence the empty vatChanges: no change may be
  // applied a second time. Other types move the gross amount without VAT.
  const counter =
    type === 'income' || type === 'expense'
      ? [...cashEvents({ ...money, isSmallBusiness, vatChanges: [], cashBookEntries: [entry] })].flatMap(
          (event) => {
            const { net, vat, rate, category } = event
            return event.type === 'income'
              ? [
                  ...leg(revenueAccountOf({ rate, isSmallBusiness }), 'haben', net),
                  ...leg(outputVatAccountOf(rate), 'haben', vat),
                ]
              : [
                  ...leg(category ? accountOf(category) : accounts.otherExpenses, 'soll', net),
                  ...leg(inputVatAccountOf(rate), 'soll', vat),
                ]
          },
        )
      : leg(counterAccountOf(type, hasShares), 'haben', direction === 'in' ? amountGross : 0 - amountGross)
  // The prefix in refId also ends up in the id that run gives the entry.
  return createJournalEntry(
    {
      companyId,
      fiscalYearId: fiscalYearId ?? null,
      date: entryDate,
      source: { type: 'payment', refId: `cash:${id}` },
      belegfeld1: String(belegNr),
      description,
      legs: [...cash, ...counter],
    },
    nowIso,
  )
}
