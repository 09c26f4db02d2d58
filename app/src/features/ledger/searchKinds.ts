/*
 * Makes journal entries written by hand findable in the global search, by their text and their
 * receipt. A hit leads to the journal view of the annual statement with that entry in focus.
 */
import { Scale } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { type JournalEntry, journalEntries } from '@/data/records/journalEntries'
import { formatDate } from '@/shared/utils/dates'

/**
 * The text carries a weight of its own, the receipt none. A missing receipt is passed as undefined
 * instead of null.
 */
const matchEntry = fieldMatcher((entry: JournalEntry) => [
  { key: 'text', value: entry.description, weight: 2 },
  { key: 'document', value: entry.belegfeld1 ?? undefined },
])

export const searchKinds = [
  searchKind<JournalEntry>({
    id: 'journalEntry',
    title: (t) => t('ledger.journal', 'Journal'),
    icon: Scale,
    order: 82,
    page: '/accounting/annual-statement',
    records: journalEntries,
    // Invoices, expenses and assets are found themselves.
    entriesOf: (entry) => (entry.source.type === 'manual' ? [entry] : []),
    match: matchEntry,
    fieldNames: (t) => ({
      text: t('ledger.column.text', 'Text'),
      document: t('ledger.column.document', 'Receipt'),
    }),
    // The year parameter gets the entry's whole day. The id is encoded so that characters such as
    // "&" can't break the query.
    toResult: ({ id, description, date }) => ({
      id,
      name: description,
      to: `/accounting/annual-statement?view=journal&year=${date}&focus=entry:${encodeURIComponent(id)}`,
      place: formatDate(date),
      date,
    }),
  }),
]
