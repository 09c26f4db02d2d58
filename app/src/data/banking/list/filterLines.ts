/*
 * Narrows, orders and sums up the lines of a bank ledger, and turns links and date presets into
 * filter fields. Two weak maps keep derived results by object: the search text by line and the
 * summary by list. A line or list must therefore be replaced, not changed in place, or the old
 * result is served again. Each new summary can start from that of the list summarized last. Days
 * are compared as ISO texts, whose alphabetical order is that of the calendar.
 */
import { roundMoney } from '@common/money'
import { dayMs } from '@common/wallTime'
import type { BankAccount } from '@/data/records/bankAccounts'
import type { BankTransaction } from '@/data/records/bankTransactions'
import { compareTexts } from '@/shared/utils/compareTexts'
import { toIsoDay } from '@/shared/utils/dates'
import { isRecord } from '@/shared/utils/plain'
import { normalizeSearchText } from '@/shared/utils/searchUtils'
import type { BankStatus } from '../closedLists'
import { changedRows } from './changedRows'

/** All texts; an empty one doesn't narrow the list. */
export interface BankFilter {
  /** One status or several, with commas between them. */
  status: string
  accountId: string
  source: string
  fromDate: string
  toDate: string
  /**
   * Compared with the signed amount. "12.5" is a bound, while "12,5" isn't a number and sets none.
   */
  amountMin: string
  amountMax: string
  search: string
  /**
   * `unmatchedOlderThan7d`, `allSuggested` or `thisMonthIncome`; another text lets each line pass.
   */
  quick: string
}

export const defaultBankFilter: BankFilter = {
  status: 'unmatched,suggested',
  accountId: '',
  source: '',
  fromDate: '',
  toDate: '',
  amountMin: '',
  amountMax: '',
  search: '',
  quick: '',
}

const texts = new WeakMap<BankTransaction, string>()

/** What is searched of a line; read once, as lists are searched on every key. */
export function bankLineText(line: BankTransaction): string {
  const known = texts.get(line)
  // Compared with undefined, so that an empty text also counts as known.
  if (known !== undefined) return known
  const text = normalizeSearchText(`${line.counterparty ?? ''}\n${line.purposeText ?? ''}`)
  texts.set(line, text)
  return text
}

const oneWeek = 7 * dayMs

/** What a quick filter asks of each line; made once for a whole list. */
function quickTest(quick: string, now: Date): (line: Partial<BankTransaction>) => boolean {
  if (quick === 'unmatchedOlderThan7d') {
    // Days compare as texts: reading a date in each of 50,000 lines takes longer than all else.
    const lastDay = toIsoDay(new Date(now.getTime() - oneWeek))
    // With `now` on 2026-03-20 `lastDay` is 2026-03-13, and a line booked on that very day already
    // counts. One without a booking day doesn't.
    return ({ status, bookingDate }) => status === 'unmatched' && !!bookingDate && bookingDate <= lastDay
  }
  if (quick === 'allSuggested') return ({ status }) => status === 'suggested'
  if (quick !== 'thisMonthIncome') return () => true
  const month = toIsoDay(now).slice(0, 7)
  // A missing amount becomes NaN, which isn't above 0. The month reads like "2026-03", so a
  // booking day in it begins with that.
  return ({ amount, bookingDate }) => Number(amount) > 0 && !!bookingDate?.startsWith(month)
}

/**
 * Null means no bound, which keeps "0" usable as one.
 */
const boundOf = (text: string | undefined): number | null =>
  text === undefined || text === '' || Number.isNaN(Number(text)) ? null : Number(text)

/**
 * A line must meet all conditions, and is judged without regard to the others. That lets a caller
 * filter only the changed lines of a list, as long as `now` stays the same: a later one can change
 * what a quick filter says.
 */
export function filterBankTransactions(
  lines: readonly BankTransaction[] | null | undefined,
  filter: Partial<BankFilter>,
  now: Date = new Date(),
): BankTransaction[] {
  if (!Array.isArray(lines)) return []
  const { accountId, source, fromDate, toDate, quick = '' } = filter
  // "unmatched, suggested," gives two statuses, as spaces and empty parts drop out. With none
  // left, the status isn't looked at.
  const statuses = (filter.status ?? '')
    .split(',')
    .map((status) => status.trim())
    .filter(Boolean)
  const least = boundOf(filter.amountMin)
  const most = boundOf(filter.amountMax)
  const search = normalizeSearchText(filter.search?.trim() ?? '')
  const isQuick = quickTest(quick, now)
  // The search comes after the plain comparisons, so its text is only built for lines that passed
  // them. A missing booking day reads as '', which fails any `fromDate` but passes any `toDate`.
  return (lines as readonly BankTransaction[]).filter(
    (line) =>
      isRecord(line) &&
      (!statuses.length || statuses.includes(line.status)) &&
      (!accountId || line.accountId === accountId) &&
      (!source || line.source === source) &&
      (!fromDate || (line.bookingDate ?? '') >= fromDate) &&
      (!toDate || (line.bookingDate ?? '') <= toDate) &&
      (least === null || Number(line.amount) >= least) &&
      (most === null || Number(line.amount) <= most) &&
      (!search || bankLineText(line).includes(search)) &&
      isQuick(line),
  )
}

export interface BankSort {
  field: 'bookingDate' | 'amount' | 'counterparty'
  dir: 'asc' | 'desc'
}

/** Rows that lack what the list is sorted by stand last in both directions. */
export function bankTransactionComparator({ field, dir }: BankSort) {
  const sign = dir === 'asc' ? 1 : -1
  // The direction only turns two texts that are both there. '' against "adler" gives 1 - 0 = 1
  // without the sign, so the empty one goes last either way.
  const withLast = (one: string, other: string) =>
    one && other ? sign * compareTexts(one, other) : Number(!one) - Number(!other)
  const first = (one: BankTransaction, other: BankTransaction): number => {
    if (field === 'bookingDate') return withLast(one.bookingDate ?? '', other.bookingDate ?? '')
    if (field === 'amount') return sign * ((Number(one.amount) || 0) - (Number(other.amount) || 0))
    if (field !== 'counterparty') return 0
    return withLast((one.counterparty ?? '').toLowerCase(), (other.counterparty ?? '').toLowerCase())
  }
  // Ties go to the later booking day, then to the id, whatever the direction. Without the id, two
  // lines could compare as equal, and a changed line couldn't be found by its place in the order.
  return (one: BankTransaction, other: BankTransaction): number =>
    first(one, other) ||
    compareTexts(other.bookingDate ?? '', one.bookingDate ?? '') ||
    compareTexts(one.id, other.id)
}

interface LineSummary {
  /** The day for which the lines were counted. */
  day: string
  /**
   * `old` and `income` count lines again that also stand under their status, so these numbers
   * don't add up to `total`.
   */
  counts: Readonly<Record<BankStatus | 'total' | 'old' | 'income', number>>
  /** What came and went, by account. */
  sums: ReadonlyMap<string, number>
}

const summaries = new WeakMap<readonly BankTransaction[], LineSummary>()
/**
 * Held weakly, so that an outdated ledger isn't kept in memory for this. Once it is gone, the next
 * summary counts all lines.
 */
let latest: WeakRef<readonly BankTransaction[]> | undefined
const nothing = { unmatched: 0, suggested: 0, matched: 0, ignored: 0, old: 0, income: 0 }

/**
 * All that the page and its navigation say about a whole ledger. After an edit it follows from the summary before and
 * the changed lines.
 */
export function summarizeLines(lines: readonly BankTransaction[], day: string = toIsoDay()): LineSummary {
  const known = summaries.get(lines)
  // The day must fit too: `old` and `income` change with it though the list is the same.
  if (known?.day === day) return known
  const before = latest?.deref()
  const last = before && summaries.get(before)
  // Undefined without an earlier summary for this day, or where too much differs. Counting then
  // starts from zero over all lines.
  const changed = before && last?.day === day ? changedRows(before, lines) : undefined
  const counts = { ...(changed && last ? last.counts : nothing), total: lines.length }
  // A copy, as the earlier summary may still be in use and must keep its sums.
  const sums = new Map(changed && last?.sums)
  // Going back 7 times 24 hours across a clock change shifts the time by an hour. From noon that
  // stays within the same day; from midnight it might not.
  const noon = new Date(`${day}T12:00`)
  const isOld = quickTest('unmatchedOlderThan7d', noon)
  const isIncome = quickTest('thisMonthIncome', noon)
  const count = (line: BankTransaction, by: 1 | -1) => {
    const { status, accountId, amount } = line
    if (status in nothing) counts[status] += by
    if (isOld(line)) counts.old += by
    if (isIncome(line)) counts.income += by
    // Rounded to the cent each time: what is taken off again leaves nothing behind.
    if (Number.isFinite(amount)) sums.set(accountId, roundMoney((sums.get(accountId) ?? 0) + by * amount))
  }
  // The gone lines are the earlier objects, so they take off what they once added. A line edited
  // from unmatched to matched lowers the one count here and raises the other below.
  for (const line of changed?.gone ?? []) count(line, -1)
  for (const line of changed?.added ?? lines) count(line, 1)
  const summary = { day, counts, sums }
  summaries.set(lines, summary)
  latest = new WeakRef(lines)
  return summary
}

/** What an account held after each of its lines. */
export function runningBalances(
  lines: readonly BankTransaction[],
  accounts: readonly BankAccount[],
): Map<string, number> {
  // An opening balance that is no finite number counts as 0, as does an account missing from
  // `accounts`.
  const sums = new Map(
    accounts.map(({ id, openingBalance }) => [id, Number.isFinite(openingBalance) ? openingBalance : 0]),
  )
  const balances = new Map<string, number>()
  const inOrder = lines
    .filter((line) => isRecord(line) && typeof line.id === 'string' && line.accountId)
    .toSorted(
      (one, other) =>
        compareTexts(one.bookingDate ?? '', other.bookingDate ?? '') || compareTexts(one.id, other.id),
    )
  for (const { id, accountId, amount } of inOrder) {
    const sum =
      (sums.get(accountId) ?? 0) + (typeof amount === 'number' && Number.isFinite(amount) ? amount : 0)
    // The sum goes on unrounded and only the stored balance is rounded, so roundings don't pile
    // up. A line without a usable amount repeats the balance before it.
    sums.set(accountId, sum)
    balances.set(id, Math.round(sum * 100) / 100)
  }
  return balances
}

export type BankDateRange = 'thisMonth' | 'lastMonth' | 'thisYear'

export function bankDateRangePreset(
  preset: string,
  now: Date = new Date(),
): { fromDate: string; toDate: string } | null {
  const year = now.getFullYear()
  const month = now.getMonth()
  const span = (from: Date, to: Date) => ({ fromDate: toIsoDay(from), toDate: toIsoDay(to) })
  // Day 0 of the next month is the last day of this one. Months beyond the year roll over: in
  // January, `month - 1` is -1, the December before.
  if (preset === 'thisMonth') return span(new Date(year, month, 1), new Date(year, month + 1, 0))
  if (preset === 'lastMonth') return span(new Date(year, month - 1, 1), new Date(year, month, 0))
  return preset === 'thisYear' ? span(new Date(year, 0, 1), new Date(year, 11, 31)) : null
}

const copied = ['status', 'search', 'fromDate', 'toDate', 'amountMin', 'amountMax', 'quick'] as const

/** Writes what a link into the list asks for. */
export function applyBankFilterParams(
  setField: (key: keyof BankFilter, value: string) => void,
  params: Readonly<Record<string, string | null | undefined>>,
): void {
  for (const [key, value] of Object.entries(params)) {
    // A parameter with null empties its field, while fields without a parameter stay as they are.
    const text = value ?? ''
    // The filter holds one account, so of "a,b" only "a" is taken.
    if (key === 'accountIds') setField('accountId', text.split(',')[0] ?? '')
    else if (key === 'sources') setField('source', text.split(',')[0] ?? '')
    else if (key === 'quickFilter') setField('quick', text)
    else if ((copied as readonly string[]).includes(key)) setField(key as keyof BankFilter, text)
  }
}
