import type { JournalEntry } from '@/data/records/journalEntries'
import { compareTexts } from '@/shared/utils/compareTexts'

/** A journal as people read it: by day, and by number once it has any. */
export const inBookOrder = (journal: readonly JournalEntry[]): JournalEntry[] =>
  journal.toSorted(
    (one, other) =>
      compareTexts(one.date, other.date) ||
      (one.journalNo ?? 0) - (other.journalNo ?? 0) ||
      compareTexts(one.createdAt, other.createdAt) ||
      compareTexts(one.id, other.id),
  )
