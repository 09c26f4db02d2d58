import type { FiscalYear } from '@/data/records/fiscalYears'
import type { JournalEntry, JournalLeg } from '@/data/records/journalEntries'
import { stableId } from '@/shared/utils/stableId'
import { createJournalEntry } from './journalEntry'

interface StornoOptions {
  /** The day of the reversal; without it, that of the reversed entry. */
  date?: string
  /** The open year that takes the reversal of an entry whose own year is locked. */
  fiscalYear?: Pick<FiscalYear, 'id'>
  createdBy?: string | null
  nowIso?: string
}

export const otherSide = (leg: JournalLeg): JournalLeg => ({
  ...leg,
  side: leg.side === 'soll' ? 'haben' : 'soll',
})

/** Why an entry can't be reversed, if it can't. */
export function whyNotReversible(entries: readonly JournalEntry[], { id, source }: JournalEntry) {
  if (source.type === 'storno') return 'storno'
  return entries.some(({ stornoOf }) => stornoOf === id) ? 'reversed' : null
}

/** The journal with the entry that takes another one back. Both stay in it. */
export function stornoEntry(
  entries: readonly JournalEntry[],
  entryId: string,
  { date, fiscalYear, createdBy = null, nowIso }: StornoOptions = {},
): JournalEntry[] {
  const reversed = entries.find(({ id }) => id === entryId)
  if (!reversed) throw new Error(`stornoEntry: entry ${entryId} not found`)
  const reason = whyNotReversible(entries, reversed)
  if (reason === 'storno') throw new Error('stornoEntry: cannot storno a storno')
  if (reason) throw new Error(`stornoEntry: entry ${entryId} is already reversed`)
  const { companyId, fiscalYearId, legs, description, belegfeld1 } = reversed
  const storno = createJournalEntry(
    {
      // Two devices that reverse the same entry write the same reversal.
      id: stableId(`storno of ${entryId}`),
      companyId,
      fiscalYearId: fiscalYear?.id ?? fiscalYearId,
      date: date || reversed.date,
      legs: legs.map(otherSide),
      source: { type: 'storno', refId: entryId },
      stornoOf: entryId,
      createdBy,
      belegfeld1,
      description: `Storno: ${description || entryId}`,
    },
    nowIso,
  )
  return [...entries, storno]
}
