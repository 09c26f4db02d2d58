/*
 * Nets entries per source and account: wanted ones add, booked ones subtract, and what remains of
 * a source becomes one entry on the first day of the open year. A source on which both sides agree
 * yields nothing.
 */
import { roundMoney } from '@common/money'
import type { JournalEntry } from '@/data/records/journalEntries'
import { createJournalEntry } from '../journal/journalEntry'
import { notedAt } from '../journal/notedAt'
import { leg } from '../postings/legs'
import type { PostingContext } from '../postings/projectPostings'

const sourceOf = ({ source }: JournalEntry) => `${source.type} ${source.refId}`
/**
 * Entries of other types, such as manual or opening ones, are left out on both sides.
 */
const followsSource = ({ source }: JournalEntry) =>
  ['invoice', 'payment', 'expense', 'asset'].includes(source.type)

interface Difference {
  like: JournalEntry
  /**
   * Net by account number, soll positive and haben negative.
   */
  legs: Map<string, number>
}

/**
 * What has changed in the sources of locked years, booked in the open one. `wanted` is what these years would get today,
 * `booked` what stands in them. What somebody has reversed by hand stays as they left it.
 */
export function correctionsOf(
  wanted: readonly JournalEntry[],
  booked: readonly JournalEntry[],
  journal: readonly JournalEntry[],
  { companyId, fiscalYear, nowIso }: PostingContext,
): JournalEntry[] {
  const reversed = new Set(journal.flatMap(({ stornoOf }) => stornoOf ?? []))
  // One reversed entry takes out its whole source. Its own record must be in `journal`, since the
  // source is read from there.
  const left = new Set(journal.filter(({ id }) => reversed.has(id)).map(sourceOf))
  const differences = new Map<string, Difference>()
  const count = (entry: JournalEntry, sign: 1 | -1) => {
    const source = sourceOf(entry)
    if (!followsSource(entry) || left.has(source)) return
    const difference = differences.get(source) ?? { like: entry, legs: new Map() }
    for (const { accountNumber, side, amount } of entry.legs) {
      const sum = difference.legs.get(accountNumber) ?? 0
      // Wanted 1190 soll against booked 1000 soll leaves 190; with nothing wanted any more, -1000
      // remains.
      difference.legs.set(accountNumber, sum + sign * (side === 'soll' ? amount : -amount))
    }
    differences.set(source, difference)
  }
  // Wanted entries go first, so `like` is a booked one only where its source has no wanted entry
  // left.
  for (const entry of wanted) count(entry, 1)
  for (const entry of booked) count(entry, -1)
  return [...differences.values()].flatMap(({ like, legs }) => {
    // Rounded only after summing, so float residue such as 0.1 + 0.2 - 0.3 doesn't pass for a
    // change.
    const changed = [...legs].flatMap(([number, amount]) => leg(number, 'soll', roundMoney(amount)))
    if (!changed.length) return []
    const { source, belegfeld1, description } = like
    return createJournalEntry(
      {
        id: `auto:${source.type}:${source.refId}:${fiscalYear.start}`,
        companyId,
        fiscalYearId: fiscalYear.id,
        date: fiscalYear.start,
        createdAt: notedAt(like.createdAt, fiscalYear.start),
        createdBy: like.createdBy,
        source,
        belegfeld1,
        description: `Korrektur ${like.date.slice(0, 4)}: ${description}`,
        legs: changed,
      },
      nowIso,
    )
  })
}
