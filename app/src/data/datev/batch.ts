/*
 * Builds the CSV text of a DATEV batch, either from invoices, expenses and till entries or from a
 * journal. Both builders pick what lies in the period, turn it into rows through the row modules
 * and hand these to `write`, which puts the header line and the column names before them. The
 * header and the choice of documents both take their days from `daysOf`, so they agree on the
 * period. A business year that doesn't begin in January needs one batch for each period of
 * `datevPeriodsOf`.
 */
import { dayMs } from '@common/wallTime'
import { dayOf } from '@/data/accounting'
import { documentsInBooks } from '@/data/accounting/import/keptBooks'
import { inBookOrder } from '@/data/accounting/ledger'
import type { AssetInBooks } from '@/data/billing'
import { type DatevConfig, isSmallOn, type VatStatus } from '@/data/companies'
import { closingUntaxedOrders } from '@/data/invoices'
import type { CashBookEntry } from '@/data/records/cashBookEntries'
import type { ExpenseCategory } from '@/data/records/expenseCategories'
import type { Expense } from '@/data/records/expenses'
import type { Invoice } from '@/data/records/invoices'
import type { JournalEntry } from '@/data/records/journalEntries'
import { accountMapOf } from './accountMap'
import type { DatevRow } from './bookingRow'
import { toDatevText } from './datevText'
import { cashDatevRow, expenseDatevRows, invoiceDatevRows } from './documentRows'
import { journalDatevRows } from './journalRows'

export interface DatevCompany extends VatStatus {
  name?: string | null
  datevConfig?: DatevConfig | null
}

export interface DatevPeriod {
  year: number
  /** "YYYY-MM-DD"; without them it is the whole year. */
  from?: string
  to?: string
}

export interface DatevBatch {
  csv: string
  /** How many bookings there are. */
  rowCount: number
}

/**
 * The order must match the fourteen cells of `bookingRow`; `widen` also finds the two accounts by
 * their places, 6 and 7.
 */
const columns = [
  'Umsatz (ohne Soll/Haben-Kz)',
  'Soll/Haben-Kennzeichen',
  'WKZ Umsatz',
  'Kurs',
  'Basis-Umsatz',
  'WKZ Basis-Umsatz',
  'Konto',
  'Gegenkonto (ohne BU-Schlüssel)',
  'BU-Schlüssel',
  'Belegdatum',
  'Belegfeld 1',
  'Belegfeld 2',
  'Skonto',
  'Buchungstext',
]

/**
 * Doesn't double quotation marks inside the text, so it suits only texts that can't hold one:
 * fixed words, and the title that `datevHeaderLine` has cleared of them.
 */
const quote = (text: string) => `"${text}"`
const compact = (day: string) => day.replaceAll('-', '')

/**
 * Each end has its own default: with `from` alone the period runs to 31 December. Both days belong
 * to it.
 */
const daysOf = ({ year, from = `${year}-01-01`, to = `${year}-12-31` }: DatevPeriod) => ({ from, to })

/**
 * Takes month and day from eight digits: '20240701' gives '0701'. Anything else, or nothing,
 * counts as a start on 1 January.
 */
const businessYearStart = ({ datevConfig }: DatevCompany): string =>
  /^\d{4}(\d{4})$/.exec(datevConfig?.wirtschaftsjahrBeginn ?? '')?.[1] ?? '0101'

/** The stored day is that of a past year: DATEV wants the one in which the batch lies. */
function startOfYear(company: DatevCompany, from: string): string {
  const start = businessYearStart(company)
  const year = Number(from.slice(0, 4))
  // Compares month and day as texts of four digits. With a start of '0701', a batch from
  // 2025-03-01 lies in the year that began on 20240701, and one from 2025-07-01 in that of
  // 20250701.
  return `${compact(from).slice(4) < start ? year - 1 : year}${start}`
}

/** DATEV refuses batches that reach over two business years: where one begins in July, a year has two. */
export function datevPeriodsOf(company: DatevCompany, year: number): DatevPeriod[] {
  const start = businessYearStart(company)
  if (start === '0101') return [{ year }]
  // Reckoned in UTC, as `toISOString` reads it back in UTC: local midnight could slip to the day
  // before. For '0701' in 2025 the periods end on 2025-06-30 and begin on 2025-07-01, without gap
  // or overlap.
  const first = new Date(Date.UTC(year, Number(start.slice(0, 2)) - 1, Number(start.slice(2))))
  const dayBefore = new Date(first.getTime() - dayMs)
  const day = (date: Date) => date.toISOString().slice(0, 10)
  return [
    { year, from: `${year}-01-01`, to: day(dayBefore) },
    { year, from: day(first), to: `${year}-12-31` },
  ]
}

const longestTitle = 30

/**
 * Fields count by their place, so the empty ones must stay; there are 31. Without a stamp,
 * seventeen zeros hold its place.
 */
export function datevHeaderLine(company: DatevCompany, period: DatevPeriod, nowStamp?: string): string {
  const { from, to } = daysOf(period)
  const { beraterNr, mandantNr, sachkontenlaenge } = company.datevConfig ?? {}
  // Other signs become a space, among them quotation marks and semicolons, which would break the
  // line. The word before the name takes 15 of the 30 characters, so 15 are left for the name.
  const name = toDatevText(company.name ?? '').replace(/[^\p{L}\p{N}_.\-/ ]+/gu, ' ')
  const title = `Buchungsstapel ${name}`.replace(/ {2,}/g, ' ').slice(0, longestTitle).trim()
  return [
    quote('EXTF'),
    700,
    21,
    quote('Buchungsstapel'),
    13,
    nowStamp || '0'.repeat(17),
    '',
    quote('RE'),
    '',
    '',
    beraterNr ?? '',
    mandantNr ?? '',
    startOfYear(company, from),
    sachkontenlaenge ?? 4,
    compact(from),
    compact(to),
    quote(title),
    '',
    1,
    '',
    0,
    quote('EUR'),
    ...Array<string>(9).fill(''),
  ].join(';')
}

/** Longer accounts have zeros at their end; those of customers and suppliers have one digit more. */
function widen(row: DatevRow, length: number): DatevRow {
  // With a length of 6, '4400' becomes '440000' and '10000' becomes '1000000'. Accounts that
  // already have six digits or more stay as they are.
  const widened = (account = '') =>
    length > 4 && account.length < 6 ? account + '0'.repeat(length - 4) : account
  return row.map((cell, index) => (index === 6 || index === 7 ? widened(cell) : cell))
}

function write(company: DatevCompany, period: DatevPeriod, nowStamp: string | undefined, rows: DatevRow[]) {
  const length = company.datevConfig?.sachkontenlaenge ?? 4
  const lines = [
    datevHeaderLine(company, period, nowStamp),
    columns.map(quote).join(';'),
    ...rows.map((row) => widen(row, length).join(';')),
  ]
  // The last line ends with a line break too. Header and column names don't count as bookings.
  return { csv: `${lines.join('\r\n')}\r\n`, rowCount: rows.length }
}

interface DocumentBatch {
  company: DatevCompany
  invoices: readonly Invoice[]
  expenses: readonly Expense[]
  categories: readonly ExpenseCategory[]
  cashBookEntries?: readonly CashBookEntry[]
  assets?: readonly AssetInBooks[] | undefined
  period: DatevPeriod
  /** 17 digits, YYYYMMDDHHMMSSmmm */
  nowStamp?: string
}

/** The bookings of a year from its invoices, expenses and till, for the tax adviser of a business without a journal. */
export function buildDatevBuchungsstapel({
  company,
  invoices,
  expenses,
  categories,
  cashBookEntries = [],
  assets = [],
  period,
  nowStamp,
}: DocumentBatch): DatevBatch {
  if (!company || typeof company !== 'object') throw new Error('buildDatevBuchungsstapel: company required')
  if (typeof period?.year !== 'number') throw new Error('buildDatevBuchungsstapel: period.year required')
  const accounts = accountMapOf(company.datevConfig ?? {})
  // Whoever sells from abroad gets no German VAT back, and these keys would book just that.
  const map = company.country ? { ...accounts, vorsteuerKey19: '', vorsteuerKey7: '' } : accounts
  const byId = new Map(categories.map((category) => [category.id, category]))
  const assetsById = new Map(assets.map((asset) => [asset.id, asset]))
  const { from, to } = daysOf(period)
  const isIn = (time: string | null | undefined) => dayOf(time) >= from && dayOf(time) <= to
  const kept = documentsInBooks({ invoices, expenses }, { end: to })
  // Gets all invoices, not just those of the period, so that an order whose invoices reach over
  // two periods is seen whole.
  const closing = closingUntaxedOrders(invoices)
  // Rows stand by source: invoices, expenses, till. Small-business status is asked for the day of
  // each expense or till entry, so a change within the year counts from its day on.
  return write(company, period, nowStamp, [
    ...kept.invoices.flatMap((invoice) =>
      isIn(invoice?.invoiceDate) ? invoiceDatevRows(invoice, map, closing) : [],
    ),
    ...kept.expenses.flatMap((expense) =>
      isIn(expense?.occurredAt ?? expense?.createdAt)
        ? expenseDatevRows(expense, map, byId, isSmallOn(company, dayOf(expense.occurredAt)), assetsById)
        : [],
    ),
    ...cashBookEntries.flatMap((entry) => {
      const row =
        isIn(entry?.entryDate) && cashDatevRow(entry, map, byId, isSmallOn(company, entry.entryDate))
      return row ? [row] : []
    }),
  ])
}

interface JournalBatch {
  company: DatevCompany
  entries: readonly JournalEntry[]
  period: DatevPeriod
  nowStamp?: string
}

/** A batch from the journal of a business that keeps one. */
export function buildDatevJournalBatch({ company, entries, period, nowStamp }: JournalBatch): DatevBatch {
  const { from, to } = daysOf(period)
  // The count is of rows, not entries: an entry with three legs on different accounts gives two.
  return write(
    company,
    period,
    nowStamp,
    inBookOrder(entries.filter(({ date }) => date >= from && date <= to)).flatMap(journalDatevRows),
  )
}
