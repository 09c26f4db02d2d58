/*
 * Gathers what is open across accounting and turns it into one list of entries, each with a text,
 * a button label and an address. The hook first reads and filters the records, then pushes an
 * entry for each kind of finding that is not empty. The order of the pushes is the order shown,
 * since nothing sorts afterwards; a new kind has to be placed by its urgency. Bank lines and cash
 * entries count as empty while they load, so what depends on them can turn up later.
 */
import {
  BellRing,
  Coins,
  Hash,
  Landmark,
  type LucideIcon,
  Percent,
  ReceiptEuro,
  ReceiptText,
  Wallet,
} from 'lucide-react'
import { useMemo } from 'react'
import { useOwnLines } from '@/core/banking/useOwnLines'
import { useCompanyScope } from '@/core/companies'
import { useOverdue } from '@/core/dunning'
import { useIfLoaded, useLoaded, useRecords } from '@/core/records'
import { useCurrentUid } from '@/data/auth'
import { summarizeLines } from '@/data/banking'
import { daysOverdue, isOpenBill, outstandingOf } from '@/data/billing'
import { cashLedger, findOverdraw } from '@/data/cashbook'
import { inEuros, isForeign } from '@/data/invoices'
import { incomeLimit } from '@/data/notifications/words/invoices'
import { type BankTransaction, bankTransactions } from '@/data/records/bankTransactions'
import { cashBookEntries } from '@/data/records/cashBookEntries'
import { cashRegisters } from '@/data/records/cashRegisters'
import { expenses } from '@/data/records/expenses'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { useMissingRates } from '@/shared/hooks/documents/useMissingRates'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit, formatSum } from '@/shared/utils/readAmount'
import { useIncomeLimit } from './useIncomeLimit'

export interface Waiting {
  /**
   * Must be unique within the list. Most kinds occur once and use a fixed word; overdraws can
   * occur several times and use the id of their cash entry.
   */
  id: string
  Icon: LucideIcon
  title: string
  detail: string
  /** What the button says, and where it leads. */
  action: string
  to: string
}

/**
 * A constant and not an inline [], so that useOwnLines gets the same array on each render until
 * the bank lines are there.
 */
const noLines: readonly BankTransaction[] = []

/** Everything in the open books that needs a person today, the most urgent first. */
export function useWaiting(): readonly Waiting[] {
  const { t, tPlural, locale } = useTranslation()
  const { scope } = useCompanyScope()
  const today = useToday()
  // Without a currency the unit is whatever currencyUnit gives by default; only the single foreign
  // invoice below passes one.
  const money = (amount: number, currency?: string) =>
    `${formatSum(amount, locale)} ${currencyUnit(currency)}`
  const due = useOverdue(today).filter(({ isDue }) => isDue)
  const allExpenses = useLoaded(expenses)
  // Company scope and deletion are dealt with once here, so drafts and bills start from the same
  // list.
  const own = useMemo(() => scope(allExpenses).filter(({ deleted }) => !deleted), [scope, allExpenses])
  // An expense without a status counts as a draft.
  const drafts = own.filter(({ status = 'draft' }) => status === 'draft')
  // A bill with 0 days overdue is not listed yet; from 1 on it is.
  const bills = own.filter((bill) => isOpenBill(bill) && daysOverdue(bill, today) > 0)
  const { counts } = summarizeLines(useOwnLines(useIfLoaded(bankTransactions) ?? noLines))
  const registers = useRecords(cashRegisters)
  const entries = useIfLoaded(cashBookEntries)
  // Lines with a suggestion count as well: 3 suggested and 2 unmatched make an entry for 5 lines,
  // whose detail names both parts.
  const toMatch = counts.suggested + counts.unmatched
  // Registers for which findOverdraw returns nothing add an empty array, which flatMap drops.
  const overdraws = useMemo(
    () => scope(registers).flatMap((register) => findOverdraw(cashLedger(register, entries ?? [])) ?? []),
    [scope, registers, entries],
  )
  const uid = useCurrentUid()
  const allInvoices = useLoaded(invoices)
  /** With an account they get their numbers by themselves. */
  const unnumbered = uid ? [] : scope(allInvoices).filter(({ status }) => status === 'pending')
  const missingRates = useMissingRates()
  const limit = useIncomeLimit(today)
  const waiting: Waiting[] = []
  // Undefined when nothing is due. Its name, days and stage are used in the text only if it is the
  // sole one.
  const [late] = due
  if (late) {
    const name = late.invoice.customerSnapshot?.name ?? late.invoice.invoiceNumber ?? ''
    // Open amounts can be in different currencies, so each is turned into euros before it is
    // added.
    const sum = due.reduce((total, { openAmount, invoice }) => total + inEuros(openAmount, invoice), 0)
    // A single foreign invoice shows its open amount in its own currency. Otherwise the sum in
    // euros is shown, and left out if it is not above zero. Parts that do not apply are false or
    // missing, and the filter removes them so that no stray comma remains.
    waiting.push({
      id: 'dunning',
      Icon: BellRing,
      to: '/accounting/dunning',
      title:
        due.length === 1
          ? tPlural(
              'accountingHub.late',
              late.daysOverdue,
              {
                one: '{name} is {count} day late',
                other: '{name} is {count} days late',
              },
              { name },
            )
          : t('accountingHub.lateMany', '{count} invoices are due for a reminder', { count: due.length }),
      detail: [
        due.length === 1 && isForeign(late.invoice)
          ? money(late.openAmount, late.invoice.currency)
          : sum > 0 && money(sum),
        due.length === 1 && late.nextStageName,
      ]
        .filter(Boolean)
        .join(', '),
      action: t('accountingHub.remind', 'Remind'),
    })
  }
  // A single invoice is linked directly by its id; several lead to the list.
  const [unnumberedOne] = unnumbered
  if (unnumberedOne) {
    waiting.push({
      id: 'numbers',
      Icon: Hash,
      to: `/accounting/invoices${unnumbered.length === 1 ? `/${unnumberedOne.id}` : ''}`,
      title: tPlural('accountingHub.unnumbered', unnumbered.length, {
        one: '{count} finalized invoice has no number yet',
        other: '{count} finalized invoices have no number yet',
      }),
      detail: t('accountingHub.signIn', 'Numbers come from your account: sign in'),
      action: t('accountingHub.view', 'Show'),
    })
  }
  // Title and message come from the words of the notification on the same matter, so both places
  // say the same. A missing message leaves the detail empty.
  if (limit) {
    const { title, message = '' } = incomeLimit({ t, tPlural, locale }, limit)
    waiting.push({
      id: 'limit',
      Icon: Percent,
      to: '/settings/accounting/issuer',
      title,
      detail: message,
      action: t('accountingHub.check', 'Check'),
    })
  }
  if (bills.length) {
    waiting.push({
      id: 'bills',
      Icon: ReceiptText,
      to: '/accounting/expenses',
      title: tPlural('accountingHub.bills', bills.length, {
        one: '{count} bill should be paid by now',
        other: '{count} bills should be paid by now',
      }),
      detail: money(bills.reduce((total, bill) => total + outstandingOf(bill), 0)),
      action: t('accountingHub.pay', 'Pay'),
    })
  }
  // Each overdraw gets an entry of its own, and the focus parameter carries the id of the cash
  // entry concerned to the cash book.
  for (const entry of overdraws) {
    waiting.push({
      id: entry.id,
      Icon: Wallet,
      to: `/accounting/kassenbuch?focus=cash:${entry.id}`,
      title: t('accountingHub.till', 'The till held less than nothing'),
      detail: `${formatDate(entry.entryDate)}, ${money(entry.runningBalance)}`,
      action: t('accountingHub.check', 'Check'),
    })
  }
  // Title, detail, action and address come with missingRates. The id and the icon stand after the
  // spread, so they win over any it might bring.
  if (missingRates) waiting.push({ ...missingRates, id: 'rates', Icon: Coins })
  if (toMatch) {
    waiting.push({
      id: 'bank',
      Icon: Landmark,
      to: '/accounting/banking',
      title: tPlural('accountingHub.bank', toMatch, {
        one: '{count} bank line to match',
        other: '{count} bank lines to match',
      }),
      detail:
        counts.suggested > 0
          ? t('accountingHub.bankDetail', '{suggested} have a suggestion, {open} need you', {
              suggested: counts.suggested,
              open: counts.unmatched,
            })
          : '',
      action: t('accountingHub.match', 'Match'),
    })
  }
  // A draft without an amount in euros is counted but adds 0, so the sum can be lower than the
  // number of receipts suggests.
  if (drafts.length) {
    waiting.push({
      id: 'receipts',
      Icon: ReceiptEuro,
      to: '/accounting/expenses',
      title: tPlural('accountingHub.receipts', drafts.length, {
        one: '{count} receipt to check',
        other: '{count} receipts to check',
      }),
      detail: money(drafts.reduce((total, { amountEur = 0 }) => total + amountEur, 0)),
      action: t('accountingHub.check', 'Check'),
    })
  }
  return waiting
}
