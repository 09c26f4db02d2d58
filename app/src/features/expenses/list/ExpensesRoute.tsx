/*
 * Puts together the expenses page: which entries are listed, how they are grouped, and what can be
 * done with them. Records are narrowed to the company scope, then to the chosen part, then by the
 * filter, and the result goes to useListPage, which adds search and selection. Costs from the crew
 * come from useCrewPart and take the place of the company's own entries while that part is open.
 * The part and the filter are state of this component, so grouping, columns, overview and bulk
 * actions all follow from them.
 */
import { dayNumber } from '@common/wallTime'
import {
  FileCode,
  FileDown,
  Luggage,
  PencilLine,
  ReceiptText,
  ScanLine,
  SlidersHorizontal,
  Table2,
} from 'lucide-react'
import { useCallback, useMemo, useRef, useState } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { useStore } from 'zustand'
import { useAiImports } from '@/core/ai'
import { useCompanyScope } from '@/core/companies'
import { useAddressBook } from '@/core/contacts'
import { useExpenseCategories } from '@/core/expenses'
import { useLoaded, useRecords } from '@/core/records'
import { type ExpenseFilter, expensesToCsv, listExpenses } from '@/data/billing'
import { type Expense, expenses } from '@/data/records/expenses'
import { projects } from '@/data/records/projects'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, FileInput, IconButton, SeoHead } from '@/shared/components'
import { ListPage, useListPage } from '@/shared/components/ListPage'
import { useTopLine } from '@/shared/contexts/topLine'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatSum } from '@/shared/utils/readAmount'
import { RunningReceipts, WaitingReceipts } from '../capture/RunningReceipts'
import { receiptRun } from '../capture/receiptRun'
import { acceptedReceipts } from '../capture/useFailureText'
import { useImportedFiles } from '../capture/useImportedFiles'
import { useReadingFiles } from '../capture/useReadingFiles'
import { useTakeReceipts } from '../capture/useTakeReceipts'
import { useCrewPart } from '../crew/useCrewPart'
import { BulkActions } from './BulkActions'
import { ExpenseNames, expenseColumnsOf } from './columns'
import { FilterDialog } from './FilterDialog'
import { ImportedReceipts } from './ImportedReceipts'
import { PayablesOverview } from './PayablesOverview'
import { byMonth, byVendor, countParts, newestFirst, type Part, partOf, parts, sumOf } from './parts'
import { useDueExpenses } from './useDueExpenses'
import { useExpenseListPaper } from './useExpenseListPaper'
import { useExpenseSearch } from './useExpenseSearch'

const address = '/accounting/expenses'

/** What the reckoning of payables calls a vendor without a name. */
const nameless = 'Unknown'

/** All that was spent, the latest month first. */
export default function ExpensesRoute() {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const { month } = useDayFormats()
  const { scope } = useCompanyScope()
  const all = useLoaded(expenses)
  const categories = useExpenseCategories()
  const allProjects = useRecords(projects)
  const contacts = useAddressBook()
  useDueExpenses()
  const { take } = useTakeReceipts()
  useReadingFiles()
  const imports = useAiImports('expenses')
  // A run with a single receipt does not count here, so the overview shows progress only from two
  // receipts on.
  const isRunning = useStore(receiptRun, ({ run }) => run !== null && run.total > 1)
  const waiting = useImportedFiles().length
  const picker = useRef<HTMLInputElement>(null)
  const isPhone = useMediaQuery('(pointer: coarse)')
  // Basis for the counts, the parts, the filter's tags and the export buttons. Costs from the crew
  // are not in it, as they belong to no books of this company.
  const own = useMemo(() => newestFirst(scope(all).filter(({ deleted }) => !deleted)), [scope, all])
  const counts = useMemo(() => countParts(own), [own])
  const [params] = useSearchParams()
  // The address is read once, for the first render: ?part=bills opens the open bills, while an
  // unknown or absent value opens all. Later choices live in this state and are not written back
  // to the address. 'crew' is not among the parts, so it cannot be opened this way.
  const [chosen, setPart] = useState<Part | 'crew'>(
    () => parts.find((part) => part === params.get('part')) ?? 'all',
  )
  const crew = useCrewPart()
  // If the last cost from the crew goes away while that part is open, the page falls back to all,
  // as the view itself is no longer offered then. The choice is kept, so the part returns when
  // there are costs again.
  const isCrew = chosen === 'crew' && crew.entries.length > 0
  const part = chosen === 'crew' ? 'all' : chosen
  const [filter, setFilter] = useState<ExpenseFilter>({})
  const [isFiltering, setIsFiltering] = useState(false)
  // Checks values instead of keys, because FilterDialog leaves keys behind when a choice is reset:
  // { status: '', tag: undefined } counts as no filter.
  const isFiltered = Object.values(filter).some(Boolean)
  const entries = useMemo(() => {
    const inPart = isCrew ? crew.entries : partOf(own, part)
    return isFiltered ? listExpenses(inPart, filter) : inPart
  }, [isCrew, crew.entries, own, part, filter, isFiltered])
  // False for the crew too, since part is 'all' there.
  const isBills = part === 'bills'
  // Shared through the ExpenseNames context and also given to the PDF export. It is memoized so
  // that readers of the context do not render again whenever this page does.
  const names = useMemo(
    () => ({
      categories: new Map(categories.map((category) => [category.id, category])),
      projects: new Map(allProjects.map(({ id, name = '' }) => [id, name])),
      showsOpen: isBills,
    }),
    [categories, allProjects, isBills],
  )
  // Gets its list from the page instead of using entries, so the sums cover just the expenses that
  // are passed in.
  const groups = useCallback(
    (list: readonly Expense[]) => {
      // Months are keys such as '2027-03'; the first day is added to get a date whose month can be
      // formatted. Expenses without a month have an empty key, which stays as an empty title and
      // is not parsed.
      if (!isBills) {
        return byMonth(list).map((group) => ({
          id: group.month,
          title: group.month && month(dayNumber(`${group.month}-01`)),
          cells: { amount: formatSum(sumOf(group.entries), locale) },
          entries: group.entries,
        }))
      }
      // Bills are grouped by vendor, and the amount is what is still outstanding, not the sum of
      // the entries. The fixed label for a missing vendor is compared here in order to be replaced
      // by a translated one.
      return byVendor(list, contacts).map(({ vendorKey, vendorLabel, outstanding, entries }) => ({
        id: vendorKey,
        title: vendorLabel === nameless ? t('expenses.list.unnamed', 'No vendor yet') : vendorLabel,
        cells: { amount: formatSum(outstanding, locale) },
        entries,
      }))
    },
    [isBills, month, locale, contacts, t],
  )
  const search = useExpenseSearch()
  const page = useListPage({
    entries,
    address,
    search,
    groups: isCrew ? crew.groups : groups,
    selectsOnlyShown: true,
    // Looks through all own expenses, not just the listed ones, so one that the part or the filter
    // hides is found as well.
    find: (id) => own.find((expense) => expense.id === id),
    // Both have to be reset: with either one left, some expenses could still be hidden.
    showAll: () => {
      setPart('all')
      setFilter({})
    },
  })
  const thisYear = useToday().slice(0, 4)
  const isByMonth = !isBills && !isCrew // The month above says the year.
  // An empty year stands for the grouping by month, where the heading already names it. The vendor
  // and crew groups get the current year, such as '2027', cut from the day.
  const columns = useMemo(() => expenseColumnsOf(t, isByMonth ? '' : thisYear), [t, isByMonth, thisYear])
  const title = t('expenses.title', 'Expenses')
  // Serves the whole list and a selection alike: the caller decides which expenses go into the
  // file.
  const saveCsv = (list: readonly Expense[]) => {
    const text = expensesToCsv(list, { categories, projects: allProjects, locale })
    void exportFile(new Blob([text], { type: 'text/csv;charset=utf-8' }), `${title}.csv`)
  }
  const savePdf = useExpenseListPaper(names)
  const partNames: Readonly<Record<Part, string>> = {
    all: t('expenses.part.all', 'All'),
    drafts: t('expenses.part.drafts', 'Drafts'),
    bills: t('expenses.part.bills', 'Open bills'),
    noReceipt: t('expenses.part.noReceipt', 'Receipt missing'),
  }
  const add = t('expenses.list.add', 'Add receipt')
  /** A phone begins with its camera, which also leads to files. */
  const addReceipt = () => (isPhone ? void navigate(`${address}/scan`) : picker.current?.click())
  const byHand = t('expenses.list.manual', 'Enter by hand')
  const enterByHand = () => void navigate(`${address}/manual`)
  useTopLine({ title })
  // The overview has room for one thing at a time, in this order: a running import, files that
  // wait, receipts read by an assistant, and last the payables, which need the bills part and at
  // least one entry. The empty state depends on the search and on own: with a query there is none,
  // with no expense at all it invites to add one, and with expenses it appears only for unfiltered
  // bills.
  return (
    <ExpenseNames value={names}>
      <SeoHead title={title} />
      <ListPage
        tour="expenses"
        page={page}
        title={title}
        columns={columns}
        nameOf={({ vendor, description }) => vendor || description || title}
        search={t('expenses.list.search', 'Vendor, number, words on the receipt')}
        overview={
          isRunning ? (
            <RunningReceipts />
          ) : waiting > 0 ? (
            <WaitingReceipts count={waiting} />
          ) : imports.rows.length > 0 ? (
            <ImportedReceipts imports={imports} />
          ) : (
            isBills && entries.length > 0 && <PayablesOverview bills={entries} />
          )
        }
        views={{
          value: isCrew ? 'crew' : part,
          onChange: setPart,
          entries: [
            ...parts.map((value) => ({ value, label: partNames[value], count: counts[value] })),
            ...(crew.entries.length
              ? [
                  {
                    value: 'crew' as const,
                    label: t('expenses.part.crew', 'From the crew'),
                    count: crew.waiting,
                  },
                ]
              : []),
          ],
        }}
        order={
          <IconButton
            icon={SlidersHorizontal}
            label={t('invoices.filter.title', 'Filter')}
            pressed={isFiltered}
            onClick={() => setIsFiltering(true)}
          />
        }
        create={{ label: add, onSelect: addReceipt }}
        actions={[
          {
            label: t('expenses.list.scan', 'Scan receipt'),
            icon: ScanLine,
            onSelect: () => void navigate(`${address}/scan`),
          },
          {
            label: byHand,
            icon: PencilLine,
            isButton: true,
            onSelect: enterByHand,
          },
          {
            label: t('expenses.list.bill', 'Bill to pay'),
            icon: ReceiptText,
            onSelect: () => void navigate(`${address}/manual?bill=1`),
          },
          {
            label: t('expenses.list.trip', 'Travel expenses'),
            icon: Luggage,
            onSelect: () => void navigate(`${address}/travel`),
          },
          {
            label: t('expenses.list.upload', 'Import receipts and e-invoices'),
            icon: FileCode,
            onSelect: () => void navigate(`${address}/upload`),
          },
          own.length > 0 && {
            label: t('expenses.list.csv', 'Export CSV'),
            icon: Table2,
            // Takes what the page shows at the moment of the click, whereas the button itself
            // depends on own. It can therefore be there while the shown list is empty.
            onSelect: () => saveCsv(page.shown),
          },
          own.length > 0 && {
            label: t('expenses.list.pdf', 'Export PDF'),
            icon: FileDown,
            onSelect: () => savePdf(page.shown),
          },
        ]}
        // What others had to pay is answered one by one.
        {...(!isCrew && {
          // Leaving selection mode is up to this page; BulkActions only says when it is done.
          bulk: (selected: readonly Expense[]) => (
            <BulkActions
              selected={selected}
              onExport={() => saveCsv(selected)}
              onDone={() => page.setSelecting(false)}
            />
          ),
        })}
        empty={
          !page.query &&
          (own.length ? (
            isBills &&
            !isFiltered && (
              <EmptyState illustration="list" title={t('expenses.payables.none', 'Nothing outstanding.')} />
            )
          ) : (
            <EmptyState
              illustration="list"
              title={t('expenses.list.empty', 'No expense yet')}
              description={t(
                'expenses.list.emptyText',
                'Take a photo of a receipt. It stays here, also offline.',
              )}
              action={{ label: add, onClick: addReceipt }}
            >
              {isPhone && <Button onClick={enterByHand}>{byHand}</Button>}
            </EmptyState>
          ))
        }
      >
        <FileInput
          ref={picker}
          label={add}
          multiple
          accept={acceptedReceipts}
          onChoose={(_, files) => take(files)}
        />
        {isFiltering && (
          <FilterDialog
            {...{ filter, projects: allProjects, expenses: own, count: entries.length }}
            onChange={setFilter}
            onClose={() => setIsFiltering(false)}
          />
        )}
      </ListPage>
    </ExpenseNames>
  )
}
