import {
  type BilanzModel,
  deriveEroeffnungsbilanz,
  type OpeningInputs,
  type OpeningSums,
  openingSumsOf,
  planLock,
  transitionGain,
  yearAfter,
} from '@/data/accounting/ledger'
import { actingUid, getCurrentUid } from '@/data/auth'
import type { Changes } from '@/data/changes'
import type { FiscalYear } from '@/data/records/fiscalYears'
import { fiscalYears } from '@/data/records/fiscalYears'
import { type JournalEntry, journalEntries } from '@/data/records/journalEntries'
import { syncEngine, syncEngineState } from '@/data/sync'
import { nowIso } from '@/shared/utils/plain'
import { patchProfile } from '../companies'
import { getLoaded, getRecord, inOneStep, removeRecord, updateRecord, updateRecords } from '../records'
import { asPosted, keepFiscalYear } from './editJournal'

/** Nobody takes back a lock: what was wrong is reversed in the open year. */
const forGood = { isAutomatic: true }

/** Another device may know of receipts that this one has not seen, or has locked the year already. */
export async function waitForServer(): Promise<boolean> {
  if (!getCurrentUid()) return true
  if (!syncEngineState.isOnline) return false
  const hasAsked = await syncEngine.flushNow().then(
    () => true,
    () => false,
  )
  const { pendingCount, lastSyncError, isOnline, pendingInitialLoads } = syncEngineState
  return hasAsked && isOnline && !pendingCount && !lastSyncError && !pendingInitialLoads.size
}

/** All at once: a year may have 10,000 of them. */
function keepEntries(entries: readonly JournalEntry[]): void {
  const written = new Map(entries.map((entry) => [entry.id, entry]))
  updateRecords(
    journalEntries,
    (all): readonly JournalEntry[] => [
      ...all.map((entry) => written.get(entry.id) ?? entry),
      ...entries.filter(({ id }) => !getRecord(journalEntries, id)),
    ],
    asPosted,
  )
}

/** With these balances somebody has opened a year. */
const openedByUser = (opening: readonly JournalEntry[]): JournalEntry[] =>
  opening.map((entry) => ({ ...entry, createdBy: actingUid() }))

/** Numbers the entries of a year and closes it for good. The next one begins with its balances. */
export function lockYear(model: BilanzModel, stored: readonly FiscalYear[], companyId: string): Changes {
  const at = nowIso()
  const next = yearAfter(model.fiscalYear, stored, companyId)
  const { closed, opening } = planLock(model, next, { companyId, nowIso: at })
  return inOneStep(() => {
    const { id } = keepFiscalYear(model.fiscalYear)
    keepFiscalYear(next)
    keepEntries([...closed, ...openedByUser(opening)])
    const { isKleinunternehmer: isSmallBusiness, vatChanges } = model
    updateRecord(fiscalYears, id, {
      closedAt: at,
      isSmallBusiness,
      ...(vatChanges.length > 0 && { vatChanges }),
    })
  }, forGood)
}

interface BeginOptions {
  /** Over how many years a gain of the change is taxed. */
  years?: number
  /** What the records knew of the beginning. */
  found?: OpeningSums
  /** The first year as somebody had chosen it before: its days may have been wrong. */
  begunAs?: FiscalYear | undefined
}

/**
 * Double-entry books begin with what the company has and owes. Said again, the later answer counts.
 */
export function beginBooks(
  year: FiscalYear,
  inputs: OpeningInputs,
  companyId: string,
  { years = 1, found, begunAs }: BeginOptions = {},
): Changes {
  const { entries } = deriveEroeffnungsbilanz(inputs, { companyId, fiscalYear: year })
  const ids = new Set(entries.map(({ id }) => id))
  const ofYear = getLoaded(journalEntries).filter(
    ({ fiscalYearId }) => fiscalYearId === year.id || fiscalYearId === begunAs?.id,
  )
  const openings = new Set(ofYear.flatMap(({ id, source }) => (source.type === 'opening' ? id : [])))
  // A balance that somebody has reversed would be taken off the one that is said now.
  const outdated = ofYear.filter(({ id, stornoOf }) => openings.has(stornoOf ?? id) && !ids.has(id))
  return inOneStep(() => {
    if (begunAs && begunAs.id !== year.id) removeRecord(fiscalYears, begunAs.id)
    const { id: yearId } = keepFiscalYear(year)
    updateRecord(fiscalYears, yearId, {
      end: year.end,
      transition: { gain: transitionGain(inputs), years, ...(found && { found: openingSumsOf(found) }) },
    })
    for (const { id } of outdated) removeRecord(journalEntries, id)
    keepEntries(openedByUser(entries))
    patchProfile({ gewinnermittlungsart: 'bilanz' }, companyId)
  })
}
