import { roundMoney } from '@common/money'
import { openAmountsOf } from '@/data/invoices'
import type { BankAccount } from '@/data/records/bankAccounts'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Invoice } from '@/data/records/invoices'
import { germanAmount } from '@/shared/utils/germanAmount'
import { buildCsv } from '@/shared/utils/io/buildCsv'

interface ReportInput {
  period: { periodFrom: string; periodTo: string }
  accounts: readonly BankAccount[]
  transactions: readonly BankTransaction[]
  invoices: readonly Invoice[]
}

/** How each account came from its first to its last balance, what of it has no document, and which invoices wait. */
export function buildReconciliationReport({ period, accounts, transactions, invoices }: ReportInput) {
  const { periodFrom, periodTo } = period
  const isIn = (day = '') => day >= periodFrom && day <= periodTo
  const openOf = openAmountsOf(invoices)
  const sum = (lines: readonly BankTransaction[]) =>
    roundMoney(lines.reduce((total, { amount }) => total + (Number.isFinite(amount) ? amount : 0), 0))
  return {
    period,
    accounts: accounts.map((account) => {
      const lines = transactions.filter(({ accountId }) => accountId === account.id)
      const within = lines.filter(({ bookingDate }) => isIn(bookingDate))
      const opening = roundMoney(
        account.openingBalance + sum(lines.filter(({ bookingDate }) => bookingDate < periodFrom)),
      )
      const open = within.filter(({ status }) => status === 'unmatched' || status === 'suggested')
      return {
        account,
        opening,
        income: sum(within.filter(({ amount }) => amount > 0)),
        spent: sum(within.filter(({ amount }) => amount < 0)),
        closing: roundMoney(opening + sum(within)),
        matched: within.filter(({ status }) => status === 'matched').length,
        ignored: within.filter(({ status }) => status === 'ignored').length,
        open,
      }
    }),
    // What was credited is taken off its invoice already.
    invoices: invoices
      .filter((invoice) => !invoice.deleted && !invoice.isCreditNote && isIn(invoice.invoiceDate))
      .map((invoice) => ({ invoice, open: openOf.get(invoice.id) ?? 0 }))
      .filter(({ open }) => open !== 0),
  }
}

type Report = ReturnType<typeof buildReconciliationReport>

export function renderReconciliationCsv({ period, accounts, invoices }: Report): string {
  const money = germanAmount
  const rows = [
    ...accounts.flatMap(({ account, opening, income, spent, closing, matched, ignored, open }) => [
      ['Konto', account.displayName, account.iban ?? '', '', ''],
      ['Anfangsbestand', period.periodFrom, '', '', money(opening)],
      ['Eingänge', '', '', '', money(income)],
      ['Ausgänge', '', '', '', money(spent)],
      ['Endbestand', period.periodTo, '', '', money(closing)],
      ['Zugeordnet', '', '', String(matched), ''],
      ['Ignoriert', '', '', String(ignored), ''],
      ['Offen', '', '', String(open.length), ''],
      ...open.map((line) => [
        'Ohne Beleg',
        line.bookingDate,
        line.counterparty ?? '',
        line.purposeText ?? '',
        money(line.amount),
      ]),
    ]),
    ...invoices.map(({ invoice, open }) => [
      'Rechnung offen',
      invoice.invoiceDate ?? '',
      invoice.customerSnapshot?.name ?? '',
      invoice.invoiceNumber ?? '',
      money(open),
    ]),
  ]
  return buildCsv(['Art', 'Datum', 'Name', 'Text', 'Betrag'], rows, { separator: ';' })
}
