/*
 * Makes cash entries findable in the search by description and counterparty, and turns each hit
 * into a link to the cash book page.
 */
import { Wallet } from 'lucide-react'
import { fieldMatcher, searchKind } from '@/core/search'
import { type CashBookEntry, cashBookEntries } from '@/data/records/cashBookEntries'
import { formatDate } from '@/shared/utils/dates'

/**
 * A hit in the description weighs 2 against 1.5 for the counterparty. The keys match those in
 * fieldNames below, which gives them their labels.
 */
const matchEntry = fieldMatcher((entry: CashBookEntry) => [
  { key: 'description', value: entry.description, weight: 2 },
  { key: 'counterparty', value: entry.counterparty, weight: 1.5 },
])

export const searchKinds = [
  searchKind<CashBookEntry>({
    id: 'cashEntry',
    title: (t) => t('kassenbuch.title', 'Cash Book'),
    icon: Wallet,
    order: 81,
    page: '/accounting/kassenbuch',
    records: cashBookEntries,
    entriesOf: (entry) => [entry],
    match: matchEntry,
    fieldNames: (t) => ({
      description: t('kassenbuch.field.description', 'What for'),
      counterparty: t('kassenbuch.field.counterparty', 'Name'),
    }),
    // The id is encoded because it sits in a query string, where a character such as & would cut
    // it short.
    toResult: ({ id, description, entryDate }) => ({
      id,
      name: description,
      to: `/accounting/kassenbuch?focus=cash:${encodeURIComponent(id)}`,
      place: formatDate(entryDate),
      date: entryDate,
    }),
  }),
]
