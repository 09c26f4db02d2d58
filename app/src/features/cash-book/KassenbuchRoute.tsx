/*
 * Renders the cash book page: the ledger of one till as a searchable list by month, with a panel
 * for the open entry and the dialogs to add, count, filter and export. Rows pass through two
 * filters, first the period and then the part of the list, before the list page searches and
 * groups them. The period, the part and the open dialog are the page's own state, while registers,
 * entries and balance come from useCashBook. Exports start from the period but not from the chosen
 * part or the search.
 */
import { groupBy } from '@common/groupBy'
import { Calculator, FileSpreadsheet, SlidersHorizontal } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import { useSearchParams } from 'react-router'
import { type CashLedgerRow, type CashPeriod, cashEntryText, isInPeriod } from '@/data/cashbook'
import { type CashEntryType, cashEntryTypes } from '@/data/records/cashBookEntries'
import { useTranslation } from '@/i18n'
import { EmptyState, IconButton, ListYear, Select, SeoHead } from '@/shared/components'
import { ListPage, useListPage } from '@/shared/components/ListPage'
import { useTopLine } from '@/shared/contexts/topLine'
import { useDocumentExport } from '@/shared/hooks/documents/useDocumentExport'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useToday } from '@/shared/hooks/ui/useToday'
import { showToast } from '@/shared/services/showToast'
import { formatSum } from '@/shared/utils/readAmount'
import { type ListSearch, normalizeSearchText } from '@/shared/utils/searchUtils'
import { BookNotices } from './BookNotices'
import { CountDialog } from './CountDialog'
import { useKassenbuchToastMessages } from './cashWords'
import { cashColumnsOf } from './columns'
import { EntryDialog } from './EntryDialog'
import { EntryPanel } from './EntryPanel'
import { ExportDialog } from './ExportDialog'
import { FilterDialog } from './FilterDialog'
import { exportKassenbuchCsv } from './kassenbuchExportService'
import { RegisterDialog } from './RegisterDialog'
import { useCashBook } from './useCashBook'

/**
 * A row fits when its text contains every word of the query, in any order and also inside longer
 * words. An empty query splits into one empty word, which every text contains, so all rows stay.
 */
const search: ListSearch<CashLedgerRow> = Object.assign(
  (rows: readonly CashLedgerRow[], query: string) => {
    const words = normalizeSearchText(query).split(' ')
    return rows.filter((row) => words.every((word) => cashEntryText(row).includes(word)))
  },
  { prepare: (rows: readonly CashLedgerRow[]) => rows.forEach(cashEntryText) },
)

/** What each part of the list holds. */
const parts: Readonly<Record<'all' | 'in' | 'out' | 'owner' | 'bank', readonly CashEntryType[]>> = {
  all: cashEntryTypes,
  in: ['income'],
  out: ['expense'],
  owner: ['deposit', 'withdrawal'],
  bank: ['transfer'],
}
/**
 * Taken from the keys above, so a new part also needs its name in partNames before it compiles.
 */
type Part = keyof typeof parts

const wholeYear = (year: number): CashPeriod => ({ from: `${year}-01-01`, to: `${year}-12-31` })

/** The year that a period is, and null for all others. */
function yearOf({ from = '', to = '' }: CashPeriod): number | null {
  // The year is read from the first day, and then both days must match that whole year. 2024-01-01
  // to 2024-12-31 gives 2024, while 2024-01-01 to 2024-06-30 gives null. An empty period reads as
  // year 0, whose first day is not empty text, so it gives null too.
  const year = Number(from.slice(0, 4))
  return from === wholeYear(year).from && to === wholeYear(year).to ? year : null
}

/**
 * The one dialog that is open. For an entry, an id means editing that one, and a name prefills the
 * text of a new one.
 */
type Asked =
  { dialog: 'count' | 'export' | 'filter' | 'register' } | { dialog: 'entry'; id?: string; name?: string }

/** What went into a till and out of it, and what is in there now. */
export default function KassenbuchRoute() {
  const { t, locale } = useTranslation()
  const [params] = useSearchParams()
  // Needed for the export: when the period is the running year, ExportDialog gets an empty one and
  // falls back to the current month up to today. Any other period is passed as it is.
  const thisYear = Number(useToday().slice(0, 4))
  // The address may name an entry to open, with or without a prefix: "cash:abc" and "abc" both
  // give "abc".
  const focused = params.get('focus')?.replace(/^cash:/, '') ?? null
  const book = useCashBook(focused)
  const { registers, register, entries, ledger, balance, chooseRegister } = book
  const isWide = useMediaQuery('(min-width: 768px)')
  const [part, setPart] = useState<Part>('all')
  // The year of each row, repeats included. Only the smallest and largest are used, and only when
  // there are rows, since Math.max of nothing is -Infinity.
  const years = useMemo(() => ledger.map(({ entryDate }) => Number(entryDate.slice(0, 4))), [ledger])
  // Null means that nothing was chosen yet, and the latest year with entries applies. An empty
  // object is a choice of its own: all days.
  const [chosenPeriod, setPeriod] = useState<CashPeriod | null>(null)
  // The book opens where cash has moved last: in January that is still the year before.
  const period = useMemo(
    () => chosenPeriod ?? (years.length ? wholeYear(Math.max(...years)) : {}),
    [chosenPeriod, years],
  )
  // Null for any period that is not exactly one calendar year. The period button then looks
  // pressed if at least one of its days is set.
  const year = yearOf(period)
  const [asked, setAsked] = useState<Asked | null>(null)
  const close = () => setAsked(null)
  const { exportPdf } = useDocumentExport()
  const { onError } = useKassenbuchToastMessages(showToast, t)

  // Turns the order of the ledger round for the list. As filter returns a new array, reverse does
  // not disturb the ledger itself.
  const inPeriod = useMemo(() => ledger.filter(isInPeriod(period)).reverse(), [ledger, period])
  // Kept apart from inPeriod because the tabs count their entries from that one, so their numbers
  // do not change with the chosen tab.
  const shown = useMemo(() => inPeriod.filter(({ type }) => parts[part].includes(type)), [inPeriod, part])
  const groups = useCallback(
    (rows: readonly CashLedgerRow[]) => {
      const months = groupBy(rows, ({ entryDate }) => entryDate.slice(0, 7))
      // The month is named from noon on its 15th, read in UTC: "2025-03" becomes
      // 2025-03-15T12:00:00Z. Without the fixed zone, and with a date at the edge of a month, a
      // local offset could slip into the month beside it.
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
    // Searches the whole ledger and not just the filtered rows, so an entry outside the present
    // period or part can still be found.
    find: (id) => ledger.find((row) => row.id === id),
    showAll: () => {
      setPart('all')
      // An empty period and not null, which would bring back the latest year and could hide
      // entries of other years.
      setPeriod({})
    },
  })
  const columns = useMemo(() => cashColumnsOf(t), [t])
  const partNames: Readonly<Record<Part, string>> = {
    all: t('invoices.filter.any', 'All'),
    in: t('kassenbuch.part.in', 'In'),
    out: t('kassenbuch.part.out', 'Out'),
    owner: t('kassenbuch.part.owner', 'Owner'),
    bank: t('kassenbuch.part.bank', 'Bank'),
  }
  const title = t('kassenbuch.title', 'Cash Book')
  // Without a till there is no sheet to export. With a till but no entries the reason is given
  // instead.
  usePageExport({
    paper: register && {
      label: t('kassenbuch.export.pdf', 'Export cash sheet'),
      disabledReason: ledger.length ? undefined : t('kassenbuch.export.nothing', 'There is no entry yet.'),
      make: () => setAsked({ dialog: 'export' }),
    },
  })
  const sum = `${formatSum(balance, locale)} €`
  useTopLine({ title, subtitle: register && sum })
  // An archived till loses the create action of the page, while counting and exporting remain.
  const isArchived = register?.status === 'archived'
  // Offered only when there is more than one till to choose from. Otherwise the subtitle shows the
  // name of the till as plain text.
  const switcher = registers.length > 1 && register && (
    <Select
      aria-label={t('kassenbuch.registers.choose', 'Till')}
      value={register.id}
      options={registers.map(({ id, name }) => ({ value: id, label: name }))}
      onChange={chooseRegister}
    />
  )
  const addRegister = {
    label: t('kassenbuch.registers.add', 'Add till'),
    onSelect: () => setAsked({ dialog: 'register' }),
  }
  const addEntry = {
    label: t('kassenbuch.form.title', 'Add cash entry'),
    // The name is optional, so that the action can open an empty form or one with the text already
    // filled in.
    onSelect: (name = '') => setAsked({ dialog: 'entry', name }),
  }
  // Looked up in the ledger on each render, so the dialog gets the entry as it is now. For a new
  // entry the id is undefined and nothing is found, which makes EntryDialog add one.
  const edited = asked?.dialog === 'entry' ? ledger.find(({ id }) => id === asked.id) : undefined
  // The panel is keyed by the id of its row, so moving to another entry starts it afresh and an
  // open question about locking or reversing does not carry over. The entry, count and export
  // dialogs need a till and are not rendered without one.
  return (
    <>
      <SeoHead title={title} />
      <ListPage
        tour="cashbook"
        page={page}
        title={title}
        subtitle={
          register &&
          (switcher ? (
            <span className="line">
              {switcher} {sum}
            </span>
          ) : (
            `${register.name}, ${sum}`
          ))
        }
        columns={columns}
        nameOf={({ description }) => description}
        search={t('kassenbuch.search', 'Text, name or number')}
        overview={
          register && (
            <div className="cash-overview">
              {!isWide && switcher}
              <BookNotices registerId={register.id} book={book} onOpen={page.open} />
            </div>
          )
        }
        {...(ledger.length > 0 && {
          views: {
            value: part,
            onChange: setPart,
            entries: (Object.keys(parts) as Part[]).map((value) => ({
              value,
              label: partNames[value],
              count: inPeriod.filter(({ type }) => parts[value].includes(type)).length,
            })),
          },
        })}
        year={
          ledger.length > 0 && (
            <ListYear
              year={year}
              first={Math.min(...years)}
              last={Math.max(...years)}
              onChange={(chosen) => setPeriod(chosen === null ? {} : wholeYear(chosen))}
            />
          )
        }
        order={
          <IconButton
            icon={SlidersHorizontal}
            label={t('kassenbuch.period', 'Period')}
            pressed={year === null && !!(period.from || period.to)}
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
            // Passes the entries with the chosen period, whatever tab or search is active. The
            // menu does not wait for the result, so a failed export is caught here and becomes a
            // toast.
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
          <ExportDialog
            {...{ register, entries, exportPdf }}
            // The sheet of the running year is handed out month by month.
            period={year === thisYear ? {} : period}
            onClose={close}
          />
        )}
      </ListPage>
    </>
  )
}
