/*
 * Puts the invoice page together and holds which of its dialogs are open. Invoices pass through a
 * chain: the company scope without deleted ones gives `own`, the chosen view gives `inPart`, the
 * model filters and sorts these, and `useListPage` searches and groups the rest. Sums, counts and
 * years come from `own`, so they stay put while people narrow the list. Open amounts, day and
 * locks travel together as `money`, both into the helpers here and through context to what is
 * drawn inside.
 */
import { dayNumber } from '@common/wallTime'
import { FileCode, FileDown, HardDriveDownload, SlidersHorizontal, Sparkles } from 'lucide-react'
import { useCallback, useMemo, useState } from 'react'
import { useAiImports, useAiIntegration } from '@/core/ai'
import { useCompanyScope } from '@/core/companies'
import { useLoaded } from '@/core/records'
import { invoiceText, openAmountsOf, turnoverOf } from '@/data/invoices'
import { type Invoice, invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, IconButton, ListYear, SeoHead } from '@/shared/components'
import { ListPage, useListPage } from '@/shared/components/ListPage'
import { CreateFromSourceModal, formatSum } from '@/shared/components/sales'
import { useHasPage } from '@/shared/contexts/registries'
import { useTopLine } from '@/shared/contexts/topLine'
import { useMissingRates } from '@/shared/hooks/documents/useMissingRates'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useToday } from '@/shared/hooks/ui/useToday'
import { type ListSearch, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import { BulkActions } from '../bulk/BulkActions'
import { AiInvoicesDialog } from '../files/AiInvoicesDialog'
import { CsvImportDialog } from '../files/CsvImportDialog'
import { EInvoiceImportDialog } from '../files/EInvoiceImportDialog'
import { ExportDialog } from '../files/ExportDialog'
import { ImportedInvoices } from '../files/ImportedInvoices'
import { FilterDialog } from './FilterDialog'
import { groupByMonth } from './groupByMonth'
import { InvoiceDetail } from './InvoiceDetail'
import { InvoiceMoney, invoiceColumnsOf, sortOf } from './invoiceColumns'
import { type Part, partOf, sumUp } from './parts'
import { useDueInvoices } from './useDueInvoices'
import { useInvoiceListModel } from './useInvoiceListModel'
import { useLocks } from './useLocks'

/**
 * A function with a second one attached: the page calls the first to search, and `prepare` goes
 * through the texts without a query. Each word must occur somewhere in the text of an invoice, in
 * any order; a query without words keeps all of them.
 */
const search: ListSearch<Invoice> = Object.assign(
  (entries: readonly Invoice[], query: string) => {
    // Split once for the whole list instead of once for each invoice.
    const words = tokenizeSearchQuery(query)
    return entries.filter((invoice) => words.every((word) => invoiceText(invoice).includes(word)))
  },
  { prepare: (entries: readonly Invoice[]) => entries.forEach(invoiceText) },
)

/** All invoices of a company, the latest month first. */
export default function InvoicesRoute() {
  const { t, locale } = useTranslation()
  const { month } = useDayFormats()
  const today = useToday()
  useDueInvoices(today)
  const isWide = useMediaQuery('(min-width: 1024px)')
  // Without the editor page there is neither a button for a new invoice nor a detail beside the
  // list.
  const hasEditor = useHasPage('/accounting/invoices/:id')
  const { scope } = useCompanyScope()
  const all = useLoaded(invoices)
  // The base for nearly everything below. Whoever reads `all` instead would bring back deleted
  // invoices and those outside the scope.
  const own = useMemo(() => scope(all).filter(({ deleted }) => !deleted), [scope, all])
  const locks = useLocks()
  // Worked out over all own invoices and looked up by id, so the amounts do not depend on the view
  // or filter.
  const open = useMemo(() => openAmountsOf(own), [own])
  // Kept as one object while its parts are the same: it is a context value and a dependency of the
  // sums and the view, which would otherwise be worked out on each render.
  const money = useMemo(() => ({ open, today, locks }), [open, today, locks])
  // Taken before the view is applied, so choosing 'Drafts' does not turn the counts on the other
  // views to 0.
  const sums = useMemo(() => sumUp(own, money), [own, money])
  const missingRates = useMissingRates()
  const [part, setPart] = useState<Part>('all')
  const [isCreating, setIsCreating] = useState(false)
  const [isFiltering, setIsFiltering] = useState(false)
  const [isImporting, setIsImporting] = useState(false)
  const imports = useAiImports('invoices')
  const [isImportingEInvoices, setIsImportingEInvoices] = useState(false)
  const [isReading, setIsReading] = useState(false)
  const { isOn: hasAi } = useAiIntegration()
  // Null means that the dialog is closed. The list itself is kept, as it may come from the button
  // or from a selection.
  const [exported, setExported] = useState<readonly Invoice[] | null>(null)
  const inPart = useMemo(() => partOf(own, part, money), [own, part, money])
  // Filters what the view has left, so view and filter both have to match.
  const model = useInvoiceListModel({ invoices: inPart, open })
  // '2027-03-05' gives 2027. A missing date gives NaN, which falls back to an empty list and drops
  // out, so `Math.min` and `Math.max` below get real numbers.
  const years = useMemo(
    () => [...new Set(own.flatMap(({ invoiceDate }) => Number(invoiceDate?.slice(0, 4)) || []))],
    [own],
  )
  // People see this column as 'Month' in the filter dialog; with another order, headings by month
  // would tear the list apart.
  const isByMonth = model.sort.column === 'createdAt'
  // For month '2027-03' the title is made from its first day, '2027-03-01', and the total from the
  // turnover of the group. Invoices without a month share a group called 'No date'. Any other
  // order gives one group without a title. The same function serves the list and the results of a
  // search.
  const groups = useCallback(
    (list: readonly Invoice[]) =>
      isByMonth
        ? groupByMonth(list).map((group) => ({
            id: group.month,
            title: group.month ? month(dayNumber(`${group.month}-01`)) : t('invoices.list.noDate', 'No date'),
            cells: { total: formatSum(turnoverOf(group.entries), locale) },
            entries: group.entries,
          }))
        : [{ id: 'all', entries: list }],
    [isByMonth, month, locale, t],
  )
  const page = useListPage({
    entries: model.visible,
    address: 'invoice',
    search,
    groups,
    groupsFound: groups,
    selectsOnlyShown: true,
    // Looks in `own` and not in the visible list, so an invoice can be found by its id even while
    // the view or a filter hides it.
    find: (id) => own.find((invoice) => invoice.id === id),
    // The view lives here and the filters in the model; resetting just one of them could still
    // leave invoices hidden.
    showAll: () => {
      setPart('all')
      model.clearFilters()
    },
  })
  // Just the year goes into the columns, so they are not built anew each day, but once the year
  // changes.
  const thisYear = today.slice(0, 4)
  const columns = useMemo(() => invoiceColumnsOf(t, thisYear), [t, thisYear])
  const title = t('navigation.pages.invoices', 'Invoices')
  // Also feeds the button of the empty list, so both appear and vanish together.
  const create = hasEditor
    ? {
        label: t('invoices.list.new', 'New invoice'),
        onSelect: () => setIsCreating(true),
      }
    : undefined
  // The values must match the keys of `sums.counts`, from which each view takes its number.
  const parts = [
    { value: 'all' as const, label: t('invoices.part.all', 'All') },
    { value: 'drafts' as const, label: t('invoices.part.drafts', 'Drafts') },
    { value: 'open' as const, label: t('invoices.part.open', 'Open') },
    { value: 'overdue' as const, label: t('invoices.part.overdue', 'Overdue') },
  ].map((segment) => ({ ...segment, count: sums.counts[segment.value] }))
  const filter = t('invoices.filter.title', 'Filter')
  // Empty when nothing is open, so that the subtitle can drop it along with the other absent
  // parts; the top line gets undefined instead.
  const openSum =
    sums.open > 0
      ? t('invoices.list.openSum', '{amount} € open', { amount: formatSum(sums.open, locale) })
      : ''
  useTopLine({ title, subtitle: openSum || undefined })
  return (
    <InvoiceMoney value={money}>
      <SeoHead title={title} />
      <ListPage
        tour="invoicing"
        page={page}
        title={title}
        subtitle={[
          openSum,
          sums.overdue > 0 &&
            t('invoices.list.overdueSum', '{amount} € overdue', {
              amount: formatSum(sums.overdue, locale),
            }),
          missingRates?.title,
        ]
          .filter(Boolean)
          .join(', ')}
        overview={imports.rows.length > 0 && <ImportedInvoices imports={imports} />}
        columns={columns}
        sorting={{
          columnId: Object.keys(sortOf).find((id) => sortOf[id] === model.sort.column) ?? '',
          direction: model.sort.direction,
          // A column without an entry in `sortOf` sorts by 'createdAt', which brings the months
          // back.
          onToggle: (id) => model.toggleSort(sortOf[id] ?? 'createdAt'),
        }}
        nameOf={({ invoiceNumber, customerSnapshot }) => invoiceNumber || customerSnapshot?.name || title}
        search={t('invoices.list.search', 'Number, customer, line')}
        views={{ value: part, onChange: setPart, entries: parts }}
        year={
          years.length > 0 && (
            <ListYear
              year={model.filter.year ? Number(model.filter.year) : null}
              first={Math.min(...years)}
              last={Math.max(...years)}
              onChange={(year) => model.setFilter({ year: year === null ? '' : String(year) })}
            />
          )
        }
        order={
          isWide ? (
            <Button
              icon={SlidersHorizontal}
              aria-pressed={model.hasActiveFilters}
              onClick={() => setIsFiltering(true)}
            >
              {filter}
            </Button>
          ) : (
            <IconButton
              icon={SlidersHorizontal}
              label={filter}
              pressed={model.hasActiveFilters}
              onClick={() => setIsFiltering(true)}
            />
          )
        }
        create={create}
        actions={[
          {
            label: t('accounting.invoices.eInvoiceImport.cta', 'Import e-invoice'),
            icon: FileCode,
            onSelect: () => setIsImportingEInvoices(true),
          },
          hasAi && {
            label: t('invoices.bulkImport.cta', 'Bulk import (AI)'),
            icon: Sparkles,
            // Offered just while the AI integration is on. Invoices that an assistant has already
            // handed in are shown above the list regardless of it.
            onSelect: () => setIsReading(true),
          },
          {
            label: t('invoices.import.title', 'Import CSV'),
            icon: HardDriveDownload,
            onSelect: () => setIsImporting(true),
          },
          own.length > 0 && {
            label: t('invoices.export.title', 'Export'),
            icon: FileDown,
            isButton: true,
            // Hands over the list that the page shows at the click, not all of `own`. The bulk
            // actions open the same dialog with the selected invoices.
            onSelect: () => setExported(page.shown),
          },
        ]}
        bulk={(selected) => (
          <BulkActions
            selected={selected}
            open={money.open}
            locks={locks}
            onExport={() => setExported(selected)}
            onDone={() => page.setSelecting(false)}
          />
        )}
        detail={
          hasEditor
            ? (invoice) => (
                <InvoiceDetail
                  invoice={invoice}
                  open={money.open.get(invoice.id) ?? 0}
                  today={today}
                  onClose={page.close}
                />
              )
            : undefined
        }
        empty={
          !page.query &&
          !own.length && (
            <EmptyState
              illustration="list"
              title={t('invoices.list.empty', 'No invoice yet')}
              action={create && { label: create.label, onClick: create.onSelect }}
            />
          )
        }
      >
        {isCreating && <CreateFromSourceModal document="invoice" onClose={() => setIsCreating(false)} />}
        {exported && <ExportDialog invoices={exported} onClose={() => setExported(null)} />}
        {isImportingEInvoices && <EInvoiceImportDialog onClose={() => setIsImportingEInvoices(false)} />}
        {isReading && <AiInvoicesDialog onClose={() => setIsReading(false)} />}
        {isImporting && <CsvImportDialog onClose={() => setIsImporting(false)} />}
        {isFiltering && <FilterDialog model={model} invoices={own} onClose={() => setIsFiltering(false)} />}
      </ListPage>
    </InvoiceMoney>
  )
}
