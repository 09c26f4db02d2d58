import { groupBy } from '@common/groupBy'
import { Calculator, FileSpreadsheet, SlidersHorizontal } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import { useSearchParams } from 'react-router'
import { type CashLedgerRow, cashEntryText, filterCashEntries } from '@/data/cashbook'
import { type CashEntryType, cashEntryTypes } from '@/data/records/cashBookEntries'
import { useTranslation } from '@/i18n'
import { EmptyState, IconButton, Segmented, SeoHead } from '@/shared/components'
import { Facets, ListPage, ListSearchField, useListPage } from '@/shared/components/ListPage'
import { useTopLine } from '@/shared/contexts/topLine'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { showToast } from '@/shared/services/showToast'
import { formatSum } from '@/shared/utils/readAmount'
import { type ListSearch, normalizeSearchText } from '@/shared/utils/searchUtils'
import { BookNotices } from './BookNotices'
import { CountDialog } from './CountDialog'
import { cashTypeName, useKassenbuchToastMessages } from './cashWords'
import { cashColumnsOf } from './columns'
import { EntryDialog } from './EntryDialog'
import { EntryPanel } from './EntryPanel'
import { ExportDialog } from './ExportDialog'
import { FilterDialog } from './FilterDialog'
import { exportKassenbuchCsv } from './kassenbuchExportService'
import { RegisterDialog } from './RegisterDialog'
import { useCashBook } from './useCashBook'

const search: ListSearch<CashLedgerRow> = Object.assign(
  (rows: readonly CashLedgerRow[], query: string) => {
    const words = normalizeSearchText(query).split(' ')
    return rows.filter((row) => words.every((word) => cashEntryText(row).includes(word)))
  },
  { prepare: (rows: readonly CashLedgerRow[]) => rows.forEach(cashEntryText) },
)

type Asked =
  { dialog: 'count' | 'export' | 'filter' | 'register' } | { dialog: 'entry'; id?: string; name?: string }

/** What went into a till and out of it, and what is in there now. */
export default function KassenbuchRoute() {
  const { t, locale } = useTranslation()
  const [params] = useSearchParams()
  const focused = params.get('focus')?.replace(/^cash:/, '') ?? null
  const book = useCashBook(focused)
  const { registers, register, entries, ledger, balance, chooseRegister } = book
  const isWide = useMediaQuery('(min-width: 768px)')
  const [type, setType] = useState<CashEntryType | ''>('')
  const [period, setPeriod] = useState<{ from?: string | undefined; to?: string | undefined }>({})
  const [asked, setAsked] = useState<Asked | null>(null)
  const close = () => setAsked(null)
  const { exportPdf } = useDocumentExport()
  const { onError } = useKassenbuchToastMessages(showToast, t)

  const shown = useMemo(
    () => filterCashEntries(ledger, { type, fromDate: period.from ?? '', toDate: period.to ?? '' }).reverse(),
    [ledger, type, period],
  )
  const groups = useCallback(
    (rows: readonly CashLedgerRow[]) => {
      const months = groupBy(rows, ({ entryDate }) => entryDate.slice(0, 7))
      const name = new Intl.DateTimeFormat(locale, { month: 'long', year: 'numeric', timeZone: 'UTC' })
      return [...months].map(([id, own]) => ({
        id,
        entries: own,
        title: name.format(new Date(`${id}-15T12:00:00Z`)),
      }))
    },
    [locale],
  )
  const page = useListPage({
    entries: shown,
    address: 'cash',
    search,
    groups,
    find: (id) => ledger.find((row) => row.id === id),
    showAll: () => {
      setType('')
      setPeriod({})
    },
  })
  const columns = useMemo(() => cashColumnsOf(t), [t])
  const searchLabel = t('kassenbuch.search', 'Text, name or number')
  const title = t('kassenbuch.title', 'Cash Book')
  useTopLine({ title })
  usePageExport({
    paper: register && {
      label: t('kassenbuch.export.pdf', 'Export cash sheet'),
      disabledReason: ledger.length ? undefined : t('kassenbuch.export.nothing', 'There is no entry yet.'),
      make: () => setAsked({ dialog: 'export' }),
    },
  })
  const counts = useMemo(() => {
    const sums = new Map<CashEntryType, number>()
    for (const row of ledger) sums.set(row.type, (sums.get(row.type) ?? 0) + 1)
    return sums
  }, [ledger])
  const isArchived = register?.status === 'archived'
  const switcher = registers.length > 1 && register && (
    <Segmented
      label={t('kassenbuch.registers.choose', 'Till')}
      value={register.id}
      segments={registers.map(({ id, name }) => ({ value: id, label: name }))}
      onChange={chooseRegister}
    />
  )
  const addRegister = {
    label: t('kassenbuch.registers.add', 'Add till'),
    onSelect: () => setAsked({ dialog: 'register' }),
  }
  const addEntry = {
    label: t('kassenbuch.form.title', 'Add cash entry'),
    onSelect: (name = '') => setAsked({ dialog: 'entry', name }),
  }
  const edited = asked?.dialog === 'entry' ? ledger.find(({ id }) => id === asked.id) : undefined
  return (
    <>
      <SeoHead title={title} />
      <ListPage
        tour="cashbook"
        page={page}
        title={title}
        subtitle={register && `${register.name}, ${formatSum(balance, locale)} €`}
        columns={columns}
        nameOf={({ description }) => description}
        search={
          isWide && switcher ? (
            <div className="line">
              {switcher}
              <ListSearchField page={page} label={searchLabel} />
            </div>
          ) : (
            searchLabel
          )
        }
        overview={
          register && (
            <div className="cash-overview">
              {!isWide && switcher}
              <BookNotices registerId={register.id} book={book} onOpen={page.open} />
            </div>
          )
        }
        facets={
          ledger.length > 0 && (
            <Facets
              label={t('invoices.part.label', 'Show')}
              entries={[
                {
                  id: 'all',
                  label: t('invoices.filter.any', 'All'),
                  count: ledger.length,
                  isCurrent: type === '',
                  onSelect: () => setType(''),
                },
                ...cashEntryTypes.map((each) => ({
                  id: each,
                  label: cashTypeName(t, each),
                  count: counts.get(each) ?? 0,
                  isCurrent: type === each,
                  onSelect: () => setType(each),
                })),
              ]}
            />
          )
        }
        order={
          <IconButton
            icon={SlidersHorizontal}
            label={t('kassenbuch.period', 'Period')}
            pressed={!!(period.from || period.to)}
            onClick={() => setAsked({ dialog: 'filter' })}
          />
        }
        {...(!isArchived && { create: register ? addEntry : addRegister })}
        actions={[
          register !== undefined && {
            label: t('kassenbuch.count.title', 'Count the till'),
            icon: Calculator,
            isButton: true,
            onSelect: () => setAsked({ dialog: 'count' }),
          },
          register !== undefined && {
            label: t('kassenbuch.export.csv', 'Export CSV'),
            icon: FileSpreadsheet,
            onSelect: () => void exportKassenbuchCsv({ register, entries, ...period }).catch(onError),
          },
        ]}
        detail={(row) => (
          <EntryPanel
            key={row.id}
            {...{ row, entries }}
            onEdit={() => setAsked({ dialog: 'entry', id: row.id })}
            onOpen={page.open}
            onClose={page.close}
          />
        )}
        empty={
          !page.query &&
          (register ? (
            <EmptyState
              illustration="list"
              title={
                ledger.length
                  ? t('kassenbuch.empty.filtered', 'No entry fits these filters')
                  : t('kassenbuch.empty.title', 'No cash has moved yet')
              }
              description={t(
                'kassenbuch.empty.text',
                'Invoices and receipts that are paid in cash appear here by themselves.',
              )}
              action={{ label: addEntry.label, onClick: () => addEntry.onSelect() }}
            />
          ) : (
            <EmptyState
              illustration="list"
              title={t('kassenbuch.empty.noRegister', 'No till yet')}
              description={t(
                'kassenbuch.empty.noRegisterText',
                'Say what is in your cash box today. From then on the book knows what is in it.',
              )}
              action={{ label: addRegister.label, onClick: addRegister.onSelect }}
            />
          ))
        }
      >
        {asked?.dialog === 'register' && <RegisterDialog onClose={close} />}
        {asked?.dialog === 'filter' && (
          <FilterDialog period={period} count={shown.length} onChange={setPeriod} onClose={close} />
        )}
        {register && asked?.dialog === 'entry' && (
          <EntryDialog
            {...{ register, entry: edited }}
            description={asked.name ?? ''}
            onCreated={page.reveal}
            onClose={close}
          />
        )}
        {register && asked?.dialog === 'count' && (
          <CountDialog register={register} entries={entries} onClose={close} />
        )}
        {register && asked?.dialog === 'export' && (
          <ExportDialog {...{ register, entries, period, exportPdf }} onClose={close} />
        )}
      </ListPage>
    </>
  )
}
