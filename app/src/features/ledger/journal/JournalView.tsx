/*
 * Shows the journal of one year as a searchable list, with an entry's detail beside it and a
 * dialog for new entries. The entries come from the ledger's model, are sorted once for each
 * journal and go through useListPage, which gets the search and the lookup by id. The page object
 * it returns then drives the list, closes the detail and reveals an entry that was just posted.
 * Whether the dialog is open is local state.
 */
import { X } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import type { JournalEntry } from '@/data/records/journalEntries'
import { useTranslation } from '@/i18n'
import { EmptyState, IconButton } from '@/shared/components'
import { DetailHead, type ListColumn, ListPage, useListPage } from '@/shared/components/ListPage'
import { formatDate } from '@/shared/utils/dates'
import { formatSum } from '@/shared/utils/readAmount'
import { searchTexts } from '@/shared/utils/searchUtils'
import { EntryDetail } from '../EntryDetail'
import { amountOfEntry, newestFirst } from '../entries'
import type { LedgerViewProps } from '../ledgerView'
import { EntryDialog } from './EntryDialog'

/**
 * The set names an account once even if several lines of an entry use it: Soll lines on 10, 20 and
 * 20 give "10, 20".
 */
const accountsOn = ({ legs }: JournalEntry, wanted: string) =>
  [...new Set(legs.filter(({ side }) => side === wanted).map(({ accountNumber }) => accountNumber))].join(
    ', ',
  )

/** All entries of a year, the newest first. */
export function JournalView({ ledger, parts, year, title }: LedgerViewProps) {
  const { t, locale } = useTranslation()
  // Null means that the dialog is closed. An empty string is a draft without a text and opens it,
  // so the test below has to be against null.
  const [draft, setDraft] = useState<string | null>(null)
  const { customerOf } = ledger
  const { journal, fiscalYear } = ledger.model
  // The sort makes a new array, so the journal in the model keeps its order. Entries of the same
  // day stay in the order in which the journal has them.
  const entries = useMemo(() => newestFirst(journal), [journal])
  const find = useCallback((id: string) => journal.find((entry) => entry.id === id), [journal])
  // Accounts of both sides are searched, so a number finds an entry wherever it was booked. The
  // function is kept until customerOf changes, because the names are part of the text.
  const search = useMemo(
    () =>
      searchTexts((entry: JournalEntry) => [
        entry.description,
        entry.belegfeld1 ?? '',
        customerOf(entry),
        entry.journalNo === null ? '' : String(entry.journalNo),
        ...entry.legs.map(({ accountNumber }) => accountNumber),
      ]),
    [customerOf],
  )
  // The address name "entry" is also what the global search puts before the id in its focus
  // parameter; the two have to stay the same.
  const page = useListPage({ entries, address: 'entry', search, find })
  const columns = useMemo(
    (): readonly ListColumn<JournalEntry>[] => [
      {
        id: 'number',
        label: t('ledger.column.number', 'No.'),
        width: 48,
        from: 780,
        cell: ({ journalNo }) => journalNo,
      },
      {
        id: 'date',
        label: t('ledger.column.date', 'Date'),
        width: 84,
        onPhone: 'detail',
        cell: ({ date }) => formatDate(date),
      },
      {
        id: 'text',
        label: t('ledger.column.text', 'Text'),
        onPhone: 'name',
        // An empty customer or text is filtered out first, so no comma is left over at either end.
        cell: (entry) => [customerOf(entry), entry.description].filter(Boolean).join(', '),
      },
      {
        id: 'document',
        label: t('ledger.column.document', 'Receipt'),
        width: 120,
        from: 780,
        cell: ({ belegfeld1 }) => belegfeld1,
      },
      { id: 'soll', label: 'Soll', width: 110, from: 560, cell: (entry) => accountsOn(entry, 'soll') },
      { id: 'haben', label: 'Haben', width: 110, from: 560, cell: (entry) => accountsOn(entry, 'haben') },
      {
        id: 'amount',
        label: t('ledger.column.amount', 'Amount €'),
        width: 100,
        isNumber: true,
        onPhone: 'end',
        // Only the Soll side is added up: 100 in Soll against 60 and 40 in Haben shows 100, where
        // adding all lines would show 200.
        cell: (entry) => formatSum(amountOfEntry(entry), locale),
      },
    ],
    [t, locale, customerOf],
  )
  // It reaches the list only while the year isn't closed, so a locked year offers no new entry.
  const create = {
    label: t('ledger.entry.new', 'New entry'),
    onSelect: (description: string) => setDraft(description),
  }
  return (
    <ListPage
      page={page}
      title={title}
      views={parts}
      year={year}
      columns={columns}
      nameOf={({ description }) => description}
      search={t('ledger.search', 'Search text, receipt, account')}
      {...(!fiscalYear.closedAt && { create })}
      detail={(entry) => (
        <>
          <DetailHead onClose={page.close}>
            <h2 className="grow">{t('ledger.entry.title', 'Entry')}</h2>
            <IconButton icon={X} variant="quiet" label={t('ui.close', 'Close')} onClick={page.close} />
          </DetailHead>
          <div className="ui-detail-body">
            <EntryDetail entry={entry} ledger={ledger} />
          </div>
        </>
      )}
      empty={
        !page.query && (
          <EmptyState
            illustration="list"
            title={t('ledger.empty', 'Nothing was booked in {year}', { year: ledger.yearName })}
            description={t(
              'ledger.emptyText',
              'Invoices, expenses and assets of the year stand here by themselves.',
            )}
          />
        )
      }
    >
      {draft !== null && (
        <EntryDialog
          ledger={ledger}
          description={draft}
          onCreated={page.reveal}
          onClose={() => setDraft(null)}
        />
      )}
    </ListPage>
  )
}
