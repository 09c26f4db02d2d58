import { accountsOfCategories } from '@common/accounting/accountsOfCategories'
import { isSmallOn, type VatStatus } from '@/data/companies'
import type { LedgerAccount } from '@/data/records/chartOfAccounts'
import type { Expense } from '@/data/records/expenses'
import type { FiscalYear } from '@/data/records/fiscalYears'
import type { JournalEntry } from '@/data/records/journalEntries'
import { stableId } from '@/shared/utils/stableId'
import { type DoubledPayment, withoutDoubles } from './doubledPayments'
import { createAccountRecord, skr04Seed } from './journal/ledgerAccount'
import { notedAt } from './journal/notedAt'
import { stornoEntry } from './journal/stornoEntry'
import { type PostingSources, projectPostings } from './postings/projectPostings'
import { glConsistency } from './statements/statements'
import { carryForward, openCapital } from './years/carryForward'
import { correctionsOf } from './years/corrections'
import { fiscalYearAt, yearAfter, yearBefore } from './years/fiscalYears'
import { deferralWith } from './years/nextYearShare'

export interface BilanzInput extends Omit<PostingSources, 'payments'> {
  companyId: string
  fiscalYear: FiscalYear
  /** All of the company: what changes in a locked one is corrected in the first that is open. */
  fiscalYears?: readonly FiscalYear[]
  chartOfAccounts?: readonly LedgerAccount[]
  journalEntries?: readonly JournalEntry[]
  isKleinunternehmer?: boolean
  vatChanges?: VatStatus['vatChanges']
  /** Whether the company is a GmbH or UG. */
  hasShares?: boolean
  nowIso?: string
  /** Whether all lists hold one company's records alone: their ids may be older than its own. */
  isScoped?: boolean
}

type Owned = { companyId?: string | null }

const isOf =
  ({ companyId, isScoped }: Pick<BilanzInput, 'companyId' | 'isScoped'>) =>
  (record: Owned): boolean =>
    isScoped || !record.companyId || record.companyId === companyId

/** The one year that is open while the year before it is locked. */
const takesCorrections = ({ fiscalYear, fiscalYears = [], companyId }: BilanzInput): boolean =>
  !fiscalYear.closedAt && !!yearBefore(fiscalYear, fiscalYears, companyId).closedAt

/**
 * What somebody has posted in a year. An entry that reached a year only after its lock, from a device that was offline,
 * counts in the open one: the locked balances are carried forward already.
 */
function postedIn(input: BilanzInput, all: readonly JournalEntry[]): JournalEntry[] {
  const { fiscalYear, fiscalYears = [] } = input
  const locked = new Set(fiscalYears.flatMap(({ id, closedAt }) => (closedAt ? [id] : [])))
  const takesLate = takesCorrections(input)
  return all.flatMap((entry) => {
    const { fiscalYearId, festgeschrieben, date, description } = entry
    if (festgeschrieben || !locked.has(fiscalYearId ?? ''))
      return !fiscalYearId || !fiscalYear.id || fiscalYearId === fiscalYear.id ? entry : []
    if (!takesLate) return []
    return {
      ...entry,
      fiscalYearId: fiscalYear.id,
      date: fiscalYear.start,
      description: `Korrektur ${date.slice(0, 4)}: ${description}`,
    }
  })
}

/** Whether the company charged VAT in a year, and since when. A locked year keeps what was said of it. */
function vatStatusIn(year: FiscalYear, { isKleinunternehmer, vatChanges = [] }: BilanzInput) {
  const now = { isSmallBusiness: isKleinunternehmer, vatChanges }
  return year.isSmallBusiness === undefined
    ? {
        isKleinunternehmer: isSmallOn(now, year.end),
        vatChanges: vatChanges.filter(({ day }) => day <= year.end),
      }
    : { isKleinunternehmer: year.isSmallBusiness, vatChanges: year.vatChanges ?? [] }
}

type Projected = ReturnType<typeof projectPostings>

interface YearProjected extends Projected {
  doubles: readonly DoubledPayment[]
}

interface Known {
  of: readonly unknown[]
  years: Map<string, Projected>
}
const noExpenses: readonly Expense[] = []
const known = new WeakMap<readonly Expense[], Known>()

/** Keeps the postings of the lists as they stood last: a new entry changes nothing of them. */
function postingsOf(input: BilanzInput, fiscalYear: FiscalYear): Projected {
  const { companyId, hasShares, nowIso, expenses = noExpenses } = input
  const vatStatus = vatStatusIn(fiscalYear, input)
  const { invoices = [], fixedAssets = [], ownedGear = [], expenseCategories = [], money } = input
  const of = [companyId, hasShares, invoices, fixedAssets, ownedGear, expenseCategories, money]
  let last = known.get(expenses)
  if (!last || of.some((value, place) => value !== last?.of[place])) last = { of, years: new Map() }
  known.set(expenses, last)
  const key = `${fiscalYear.id} ${fiscalYear.start} ${fiscalYear.end} ${JSON.stringify(vatStatus)}`
  const isOwn = isOf(input)
  const postings =
    last.years.get(key) ??
    projectPostings(
      {
        invoices: invoices.filter(isOwn),
        expenses: expenses.filter(isOwn),
        fixedAssets: fixedAssets.filter(isOwn),
        ownedGear,
        expenseCategories,
        money,
      },
      { companyId, fiscalYear, hasShares, ...vatStatus, ...(nowIso && { nowIso }) },
    )
  last.years.set(key, postings)
  return postings
}

/** Later changes of what a locked year was made of belong to the first that is open. */
function corrections(input: BilanzInput): YearProjected {
  const { companyId, fiscalYear, fiscalYears = [], nowIso, journalEntries = [] } = input
  const locked = fiscalYears.filter((year) => year.closedAt && isOf(input)(year))
  if (!takesCorrections(input)) return { entries: [], failed: [], doubles: [] }
  const ids = new Set(locked.map(({ id }) => id))
  const wanted = locked.map((year) => postingsOf(input, year))
  const failed = wanted.flatMap((year) => year.failed)
  // Records that failed stay as they were locked: nobody knows yet what they would get today.
  const unknown = new Set(failed.map(({ kind, id }) => `${kind} ${id}`))
  const isKnown = ({ source }: JournalEntry) => !unknown.has(`${source.type} ${source.refId}`)
  const { entries, doubles } = withoutDoubles(
    wanted.flatMap((year) => year.entries).filter(isKnown),
    journalEntries,
    fiscalYears,
  )
  return {
    entries: correctionsOf(
      entries,
      journalEntries.filter((entry) => ids.has(entry.fiscalYearId ?? '') && isKnown(entry)),
      journalEntries,
      { companyId, fiscalYear, ...(nowIso && { nowIso }) },
    ),
    failed,
    doubles,
  }
}

/** The balances of the year before, while it is still open: its lock makes them final. */
function expectedOpening(input: BilanzInput): readonly JournalEntry[] {
  const { companyId, fiscalYear, fiscalYears = [] } = input
  const earlier = fiscalYears.filter((year) => isOf(input)(year) && year.start < fiscalYear.start)
  if (!earlier.length) return []
  const before = yearBefore(fiscalYear, fiscalYears, companyId)
  if (before.closedAt) return []
  const { journal, chart } = buildBilanzModel({ ...input, fiscalYear: before })
  return carryForward(journal, chart, { companyId, fiscalYear, nowIso: notedAt(null, fiscalYear.start) })
}

/** A locked year has only what it was locked with. */
function projectYear(input: BilanzInput): YearProjected {
  if (input.fiscalYear.closedAt) return { entries: [], failed: [], doubles: [] }
  const own = postingsOf(input, input.fiscalYear)
  const late = corrections(input)
  const { journalEntries = [], fiscalYears = [] } = input
  const { entries, doubles } = withoutDoubles(own.entries, journalEntries, fiscalYears)
  return {
    entries: [...expectedOpening(input), ...entries, ...late.entries],
    failed: [...own.failed, ...late.failed],
    doubles: [...doubles, ...late.doubles],
  }
}

/** What was moved to the next year of a receipt goes back once that is deleted: its cost is gone from both years. */
function sharesOfDeleted({ expenses = [], fiscalYear }: BilanzInput, all: readonly JournalEntry[]) {
  if (fiscalYear.closedAt) return []
  const ofReceipts = all.filter(
    ({ source }) => source.type === 'manual' && source.refId?.startsWith('auto:expense:'),
  )
  if (!ofReceipts.length) return []
  const deleted = new Set(expenses.flatMap(({ id, deleted }) => (deleted ? `auto:expense:${id}` : [])))
  return ofReceipts
    .filter(({ source }) => deleted.has(source.refId ?? ''))
    .map((taken) => deferralWith(taken, all))
    .filter((parts) => parts.every(({ festgeschrieben }) => !festgeschrieben))
    .flat()
    .filter(({ fiscalYearId }) => fiscalYearId === fiscalYear.id)
    .flatMap(({ id, date }) => stornoEntry(all, id, { nowIso: notedAt(null, date) }).slice(-1))
}

/**
 * The entries from which own capital follows: all of the first year. Later ones begin with whole balances, but for what was
 * reversed of them, or came after the lock of the first.
 */
function beginningOf(
  { transition, closedAt }: FiscalYear,
  journal: readonly JournalEntry[],
  all: readonly JournalEntry[],
): readonly JournalEntry[] {
  if (closedAt) return []
  if (transition) return journal
  const openings = new Set(
    [...all, ...journal].flatMap(({ id, source }) => (source.type === 'opening' ? id : [])),
  )
  return journal.filter(({ id, stornoOf }) => openings.has(stornoOf ?? id))
}

/** Names all accounts of a journal, also those that the chart of the company lacks. */
function withUsedAccounts(
  chart: readonly LedgerAccount[],
  journal: readonly JournalEntry[],
  { companyId, expenseCategories = [], nowIso }: BilanzInput,
): readonly LedgerAccount[] {
  const missing = new Set(
    journal.flatMap(({ legs = [] }) => legs.map(({ accountNumber }) => String(accountNumber))),
  )
  for (const { number } of chart) missing.delete(number)
  if (!missing.size) return chart
  const ofCategories = accountsOfCategories(expenseCategories)
    .filter(({ number }) => missing.has(number))
    .map((account) => {
      const id = stableId(`account ${companyId} ${account.number}`)
      return createAccountRecord({ ...account, companyId, id }, nowIso)
    })
  const found = [...skr04Seed(chart, companyId, nowIso), ...ofCategories]
  return [...chart, ...found.filter(({ number }) => missing.delete(number))]
}

/** The books of one fiscal year: what somebody has posted, and what comes from invoices, expenses and assets. */
export function buildBilanzModel(input: BilanzInput) {
  const projected = projectYear(input)
  const { companyId, fiscalYear, nowIso } = input
  const isOwn = isOf(input)
  const accounts = (input.chartOfAccounts ?? []).filter(isOwn)
  const needsSeed = !accounts.length
  const all = (input.journalEntries ?? []).filter(isOwn)
  const storedJournal = postedIn(input, all)
  // An entry that was reversed or locked stays for its source, in whichever year: the source gives no second one.
  const stored = new Set(all.map(({ id }) => id))
  const isNew = ({ id }: JournalEntry) => !stored.has(id)
  const added = [...sharesOfDeleted(input, all), ...projected.entries].filter(isNew)
  const booked = [...storedJournal, ...added]
  const onFirstDay = { companyId, fiscalYear, nowIso: notedAt(null, fiscalYear.start) }
  const capital = openCapital(beginningOf(fiscalYear, booked, all), onFirstDay)
  const journal = [...booked, ...capital.filter(isNew)]
  const ownChart = needsSeed ? skr04Seed([], companyId, nowIso) : accounts
  const chart = withUsedAccounts(ownChart, journal, input)
  return {
    chart,
    /** Without what the journal alone uses: where such an account stands is a guess until somebody adds it. */
    ownChart,
    journal,
    storedJournal,
    projected: projected.entries,
    failed: projected.failed,
    /** Payments that somebody seems to have booked by hand as well. They are left out until they are told apart. */
    doubles: projected.doubles,
    consistency: glConsistency(journal, chart),
    needsSeed,
    fiscalYear,
    ...vatStatusIn(fiscalYear, input),
  }
}

export type BilanzModel = ReturnType<typeof buildBilanzModel>

/** All entries of the years that a period touches, also those that nobody has locked and so no record holds. */
export function journalWithin(
  input: Omit<BilanzInput, 'fiscalYear'>,
  { from, to }: { from: string; to: string },
): JournalEntry[] {
  const { companyId, fiscalYears = [] } = input
  const entries = new Map<string, JournalEntry>()
  let fiscalYear = fiscalYearAt(from, fiscalYears, companyId)
  while (fiscalYear.start <= to) {
    for (const entry of buildBilanzModel({ ...input, fiscalYear }).journal) entries.set(entry.id, entry)
    fiscalYear = yearAfter(fiscalYear, fiscalYears, companyId)
  }
  return [...entries.values()]
}
