import {
  buildReconciliationReport,
  csvOfRows,
  datevLinkRow,
  datevTransactionRow,
  renderReconciliationCsv,
  runningBalances,
} from '@/data/banking'
import type { BankAccount } from '@/data/records/bankAccounts'
import type { BankTransactionLink } from '@/data/records/bankTransactionLinks'
import type { BankTransaction } from '@/data/records/bankTransactions'
import type { Invoice } from '@/data/records/invoices'
import type { Translate } from '@/i18n'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { reportError } from '@/shared/services/logger'
import { toIsoDay } from '@/shared/utils/dates'
import { germanAmount } from '@/shared/utils/germanAmount'
import { csvBlob } from '@/shared/utils/io/buildCsv'
import { slugify } from '@/shared/utils/slugify'

interface Books {
  /** The bank lines that the list shows. */
  shown: readonly BankTransaction[]
  /** The bank lines of all accounts: balances need them. */
  lines: readonly BankTransaction[]
  accounts: readonly BankAccount[]
  accountId: string
  linksOf: (line: BankTransaction) => readonly BankTransactionLink[]
  nameOf: (link: BankTransactionLink) => string
}

const namesOf = (accounts: readonly BankAccount[]) =>
  new Map(accounts.map(({ id, displayName }) => [id, displayName]))

const slugOf = ({ accounts, accountId }: Books) =>
  accountId ? slugify(namesOf(accounts).get(accountId) ?? accountId, 60) || 'account' : 'all-accounts'

const logged = async (message: string, work: () => Promise<unknown>) => {
  try {
    await work()
  } catch (error) {
    reportError({ message, error, source: 'useBankingListDownloads' })
  }
}

export const downloadCsv = (books: Books, t: Translate): Promise<void> =>
  logged('Banking CSV export failed', () => {
    const names = namesOf(books.accounts)
    const balances = runningBalances(books.lines, books.accounts)
    const rows = books.shown.map((line) => ({
      [t('banking.columns.date', 'Booking date')]: line.bookingDate,
      [t('banking.columns.valueDate', 'Value date')]: line.valueDate ?? '',
      [t('banking.import.account', 'Account')]: names.get(line.accountId) ?? '',
      [t('banking.field.name', 'Name')]: line.counterparty ?? '',
      IBAN: line.counterpartyIban ?? '',
      [t('banking.field.purpose', 'Purpose')]: line.purposeText ?? '',
      [t('banking.columns.amount', 'Amount')]: germanAmount(line.amount),
      [t('banking.columns.currency', 'Currency')]: line.currency,
      [t('banking.balance', 'Balance')]: germanAmount(balances.get(line.id) ?? 0),
      [t('banking.field.document', 'Invoice or receipt')]: books.linksOf(line).map(books.nameOf).join(', '),
    }))
    return exportFile(csvBlob(csvOfRows(rows)), `banking-${slugOf(books)}.csv`)
  })

/** Two tables: the payments, and what they were for. */
export const downloadDatev = (books: Books): Promise<void> =>
  logged('Banking DATEV export failed', async () => {
    const names = namesOf(books.accounts)
    const lines = books.shown.map((line) => datevTransactionRow(line, names.get(line.accountId)))
    await exportFile(csvBlob(csvOfRows(lines)), 'transactions.csv')
    await exportFile(csvBlob(csvOfRows(books.shown.flatMap(books.linksOf).map(datevLinkRow))), 'links.csv')
  })

interface ReportInput {
  accounts?: readonly BankAccount[]
  transactions?: readonly BankTransaction[]
  invoices?: readonly Invoice[]
  periodFrom?: string | undefined
  periodTo?: string | undefined
  now?: Date
}

export function exportReconciliationReport({
  accounts = [],
  transactions = [],
  invoices = [],
  now = new Date(),
  periodFrom = `${toIsoDay(now).slice(0, 7)}-01`,
  periodTo = toIsoDay(now),
}: ReportInput): Promise<void> {
  const period = { periodFrom, periodTo }
  const text = renderReconciliationCsv(
    buildReconciliationReport({ period, accounts, transactions, invoices }),
  )
  return logged('The reconciliation report failed', () =>
    exportFile(csvBlob(text), `reconciliation-report-${periodFrom}_to_${periodTo}.csv`),
  )
}
