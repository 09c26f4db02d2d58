import { useCallback, useMemo, useState } from 'react'
import { useCompanyScope } from '@/core/companies'
import { useLoaded } from '@/core/records'
import {
  compareQuotesForList,
  filterQuotes,
  type QuoteSort,
  quoteSearchText,
  worthByCurrency,
} from '@/data/quotes'
import { customerQuotes, type Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, SeoHead } from '@/shared/components'
import { ListPage, useListPage } from '@/shared/components/ListPage'
import { CreateFromSourceModal } from '@/shared/components/sales'
import { useTopLine } from '@/shared/contexts/topLine'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatCurrency } from '@/shared/utils/currency'
import { type ListSearch, tokenizeSearchQuery } from '@/shared/utils/searchUtils'
import { BulkDeleteQuotesDialog } from './BulkDeleteQuotesDialog'
import { QuotePanel } from './QuotePanel'
import { quoteColumnsOf, sortOf } from './quoteColumns'

const search: ListSearch<Quote> = Object.assign(
  (entries: readonly Quote[], query: string) => {
    const words = tokenizeSearchQuery(query)
    return entries.filter((quote) => words.every((word) => quoteSearchText(quote).includes(word)))
  },
  { prepare: (entries: readonly Quote[]) => entries.forEach(quoteSearchText) },
)

/** What each part of the list holds. */
const parts = {
  all: '',
  drafts: 'draft',
  waiting: 'pending,sent',
  accepted: 'accepted',
  closed: 'declined,expired,converted_to_invoice,converted_to_contract,cancelled,superseded',
} as const
type Part = keyof typeof parts

/** All quotes of a company: drafts first, then the newest. */
export default function QuotesRoute() {
  const { t } = useTranslation()
  const today = useToday()
  const { scope } = useCompanyScope()
  const all = useLoaded(customerQuotes)
  const [part, setPart] = useState<Part>('all')
  const [sort, setSort] = useState<QuoteSort>({ column: 'createdAt', direction: 'desc' })
  const [isCreating, setIsCreating] = useState(false)
  const [deleted, setDeleted] = useState<readonly Quote[] | null>(null)
  const own = useMemo(
    () => filterQuotes(scope(all), {}, today).sort(compareQuotesForList(sort.column, sort.direction)),
    [scope, all, today, sort],
  )
  const shown = useMemo(
    () =>
      Object.fromEntries(
        Object.entries(parts).map(([name, statusFilter]) => [
          name,
          filterQuotes(own, { statusFilter }, today),
        ]),
      ) as Record<Part, Quote[]>,
    [own, today],
  )
  const page = useListPage({
    entries: shown[part],
    address: 'quote',
    search,
    selectsOnlyShown: true,
    find: useCallback((id: string) => own.find((quote) => quote.id === id), [own]),
    showAll: () => setPart('all'),
  })
  const columns = useMemo(() => quoteColumnsOf(t), [t])
  const title = t('navigation.pages.quotes', 'Quotes')
  const names: Readonly<Record<Part, string>> = {
    all: t('invoices.part.all', 'All'),
    drafts: t('invoices.part.drafts', 'Drafts'),
    waiting: t('quotes.part.waiting', 'Waiting'),
    accepted: t('quotes.status.accepted', 'Accepted'),
    closed: t('quotes.part.closed', 'Closed'),
  }
  const segments = (Object.keys(parts) as Part[]).map((value) => ({
    value,
    label: names[value],
    count: shown[value].length,
  }))
  const offered = worthByCurrency(shown.waiting)
    .filter(({ worth }) => worth)
    .map(({ currency, worth }) => formatCurrency(worth, currency))
    .join(' · ')
  const subtitle = offered && t('quotes.list.offered', '{amount} offered', { amount: offered })
  const create = { label: t('invoices.from.newQuote', 'New quote'), onSelect: () => setIsCreating(true) }
  useTopLine({ title, subtitle: subtitle || undefined })
  return (
    <>
      <SeoHead title={title} />
      <ListPage
        tour="quotes"
        page={page}
        title={title}
        subtitle={subtitle}
        columns={columns}
        sorting={{
          columnId: Object.keys(sortOf).find((id) => sortOf[id] === sort.column) ?? '',
          direction: sort.direction,
          onToggle: (id) =>
            setSort(({ column, direction }) => {
              const next = sortOf[id] ?? 'createdAt'
              return { column: next, direction: column === next && direction === 'desc' ? 'asc' : 'desc' }
            }),
        }}
        nameOf={({ quoteNumber, customerSnapshot }) => quoteNumber || customerSnapshot?.name || title}
        search={t('invoices.list.search', 'Number, customer, line')}
        views={{ value: part, onChange: setPart, entries: segments }}
        create={create}
        bulk={(selected) => (
          <Button variant="danger" onClick={() => setDeleted(selected)}>
            {t('common.delete', 'Delete')}
          </Button>
        )}
        detail={(quote) => <QuotePanel quote={quote} onClose={page.close} />}
        empty={
          !page.query &&
          !own.length && (
            <EmptyState
              illustration="list"
              title={t('quotes.list.empty', 'No quote yet')}
              description={t(
                'quotes.list.emptyText',
                'A project gives it gear, crew and days. Customers accept it on their own phone.',
              )}
              action={{ label: create.label, onClick: create.onSelect }}
            />
          )
        }
      >
        {isCreating && <CreateFromSourceModal document="quote" onClose={() => setIsCreating(false)} />}
        {deleted && (
          <BulkDeleteQuotesDialog
            selected={deleted}
            onClose={() => setDeleted(null)}
            onDone={() => page.setSelecting(false)}
          />
        )}
      </ListPage>
    </>
  )
}
