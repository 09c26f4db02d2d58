import { accounts } from '@/data/accounting'
import {
  type BilanzModel,
  createAccountRecord,
  createJournalEntry,
  deferralWith,
  fiscalYearAt,
  type JournalEntryInput,
  linesBookedBy,
  otherSide,
  resultLegsOf,
  shareAfter,
  skr04Seed,
  stornoEntry,
  yearAfter,
} from '@/data/accounting/ledger'
import { actingUid } from '@/data/auth'
import type { Changes } from '@/data/changes'
import { bankAccounts } from '@/data/records/bankAccounts'
import { bankTransactions } from '@/data/records/bankTransactions'
import { chartOfAccounts, type LedgerAccount } from '@/data/records/chartOfAccounts'
import { type FiscalYear, fiscalYears } from '@/data/records/fiscalYears'
import { type JournalEntry, journalEntries } from '@/data/records/journalEntries'
import { nowIso } from '@/shared/utils/plain'
import { belongsToActive } from '../companies/scopeNow'
import {
  addRecord,
  freeId,
  getLoaded,
  getRecord,
  getRecords,
  inOneStep,
  removeRecord,
  updateRecord,
} from '../records'

/** An entry can't be written into a year that is locked. */
export class YearLockedError extends Error {
  override name = 'YearLockedError'
}

/** Entries keep the time of their booking, also when they are stored or locked later. */
export const asPosted = { keepEditTime: true }

/** Stores a business year with its first entry. */
export function keepFiscalYear(year: FiscalYear): FiscalYear {
  const known = getRecord(fiscalYears, year.id)
  return known ?? addRecord(fiscalYears, { ...year, createdAt: nowIso(), updatedAt: nowIso() })
}

const yearsOfCompany = () => getRecords(fiscalYears).filter(belongsToActive)

const openYearAt = (day: string, companyId: string): FiscalYear => {
  const year = fiscalYearAt(day, yearsOfCompany(), companyId)
  if (year.closedAt) throw new YearLockedError(`The year until ${year.end} is locked`)
  return year
}

interface ManualEntry
  extends Pick<JournalEntryInput, 'date' | 'legs' | 'description' | 'belegfeld1' | 'source'> {
  /** What the entry stands for, such as a bank line: two devices that book the same, apart, have one entry. */
  standsFor?: string | undefined
}

/** Writes what somebody has entered by hand. */
export function postEntry({ standsFor, ...entry }: ManualEntry, companyId: string): JournalEntry {
  const id = standsFor && freeId(journalEntries, `entry for ${standsFor}`)
  const whole = createJournalEntry({ ...entry, ...(id && { id }), companyId, createdBy: actingUid() })
  const year = openYearAt(whole.date, companyId)
  let saved = whole
  inOneStep(() => {
    saved = addRecord(journalEntries, { ...whole, fiscalYearId: keepFiscalYear(year).id }, asPosted)
  })
  return saved
}

/** Takes out of a year what an entry has for the next one, where it comes back on the first day. */
export function deferToNextYear(
  entry: JournalEntry,
  period: { from: string; to: string },
  { fiscalYear }: Pick<BilanzModel, 'fiscalYear'>,
  companyId: string,
): Changes {
  const next = yearAfter(fiscalYear, yearsOfCompany(), companyId)
  const legs = resultLegsOf(entry, shareAfter(period, fiscalYear.end)).flatMap((leg) => [
    otherSide(leg),
    { ...leg, accountNumber: leg.side === 'soll' ? accounts.prepaidExpenses : accounts.deferredIncome },
  ])
  const { belegfeld1 } = entry
  const description = `Abgrenzung: ${entry.description}`
  return inOneStep(() => {
    const source = { type: 'manual', refId: entry.id }
    const share = { belegfeld1, description, standsFor: `share of ${entry.id}` }
    postEntry({ ...share, date: fiscalYear.end, legs, source }, companyId)
    postEntry({ ...share, date: next.start, legs: legs.map(otherSide) }, companyId)
  })
}

/** Takes back with an entry what was moved to the next year. A locked year keeps its half, and so the next one its own. */
function reverseDeferral(entry: JournalEntry): void {
  const all = getLoaded(journalEntries)
  const parts = deferralWith(entry, all)
  if (parts.some(({ festgeschrieben }) => festgeschrieben)) return
  for (const { id } of parts.filter((part) => part.id !== entry.id)) {
    const storno = stornoEntry(all, id, { createdBy: actingUid() }).at(-1)
    if (storno) addRecord(journalEntries, storno, asPosted)
  }
}

/**
 * Takes an entry back. One that comes from an invoice or an expense is stored with its reversal, or a later change of its
 * source would leave half of it. What a locked year holds is reversed today.
 */
export function reverseEntry(
  { id }: JournalEntry,
  model: BilanzModel,
  companyId: string,
  today: string,
): Changes {
  const { journal, fiscalYear } = model
  const isLocked = !!fiscalYear.closedAt
  const open = isLocked ? openYearAt(today, companyId) : fiscalYear
  const reversed = journal.find((entry) => entry.id === id)
  const storno = stornoEntry(journal, id, {
    ...(isLocked && { date: today }),
    fiscalYear: open,
    createdBy: actingUid(),
  }).at(-1)
  return inOneStep(() => {
    keepFiscalYear(open)
    if (reversed && !isLocked) reverseDeferral(reversed)
    if (reversed && !getRecord(journalEntries, id)) addRecord(journalEntries, reversed, asPosted)
    if (storno) addRecord(journalEntries, storno, asPosted)
    if (reversed?.source.type !== 'manual' || isLocked) return
    // Whoever booked on the wrong account finds the payment among those that nobody has booked.
    const own = new Set(
      getRecords(bankAccounts)
        .filter(belongsToActive)
        .map((account) => account.id),
    )
    const lines = getLoaded(bankTransactions).filter(({ accountId }) => own.has(accountId))
    for (const line of linesBookedBy(reversed, lines))
      updateRecord(bankTransactions, line.id, { status: 'unmatched' })
  })
}

/** Stores the accounts of a company once somebody changes them: until then it has those with which all begin. */
function keepChart(companyId: string): void {
  const known = getRecords(chartOfAccounts).filter(belongsToActive)
  if (!known.length) {
    for (const account of skr04Seed([], companyId)) addRecord(chartOfAccounts, account)
  }
}

export function saveAccount(
  input: Parameters<typeof createAccountRecord>[0],
  companyId: string,
): LedgerAccount {
  // Two devices that add the same account apart have one: nobody could delete the other once it was booked on.
  const id = freeId(chartOfAccounts, `account ${companyId} ${input.number}`)
  const account = createAccountRecord({ id, ...input, companyId })
  inOneStep(() => {
    keepChart(companyId)
    addRecord(chartOfAccounts, account)
  })
  return account
}

export function toggleAccount(account: LedgerAccount, companyId: string): void {
  const { id, active } = account
  inOneStep(() => {
    keepChart(companyId)
    // The journal may use an account that the chart lacks.
    if (!getRecord(chartOfAccounts, id)) addRecord(chartOfAccounts, account)
    updateRecord(chartOfAccounts, id, { active: !active, updatedAt: nowIso() })
  })
}

export const deleteAccount = ({ id }: LedgerAccount, companyId: string): Changes =>
  inOneStep(() => {
    keepChart(companyId)
    removeRecord(chartOfAccounts, id)
  })

/** Remembers whether payments are the same as those that somebody has booked by hand. */
export const tellPaymentsApart = (year: FiscalYear, ids: readonly string[], isDouble: boolean): Changes =>
  inOneStep(() => {
    const { id } = keepFiscalYear(year)
    updateRecord(fiscalYears, id, ({ payments = [], ...known }) => ({
      ...known,
      payments: [
        ...payments.filter((payment) => !ids.includes(payment.id)),
        ...ids.map((payment) => ({ id: payment, isDouble })),
      ],
    }))
  })
