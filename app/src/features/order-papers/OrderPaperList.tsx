/*
 * Provides the list page that order confirmations and delivery notes share. The chosen part
 * narrows the papers to entries, which useListPage takes along with the search and the address
 * parameter of the open paper. The routes supply columns, numbers and the detail panel, and they
 * keep their dialogs as children. The papers arrive sorted, and filtering keeps that order.
 */
import { type ReactNode, useMemo, useState } from 'react'
import type { CustomerSnapshot } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { EmptyState, SeoHead } from '@/shared/components'
import { type ListColumn, ListPage, useListPage } from '@/shared/components/ListPage'
import { useTopLine } from '@/shared/contexts/topLine'
import { tokenizeSearchQuery } from '@/shared/utils/searchUtils'

/**
 * The least that a paper must have to be listed. Both record types fit, and the generic parameter
 * hands each route its own type back in its callbacks.
 */
interface OrderPaper {
  id: string
  status?: string
  customerSnapshot?: CustomerSnapshot
  customerReference?: string | null
}

interface OrderPaperListProps<Paper extends OrderPaper> {
  title: string
  tour: string
  /** All papers, in the order of the list. */
  papers: readonly Paper[]
  /** The search parameter that names the open paper. */
  address: string
  numberOf: (paper: Paper) => string
  columns: readonly ListColumn<Paper>[]
  create: { label: string; onSelect: () => void }
  emptyTitle: string
  emptyText: string
  /**
   * Gets the function that closes the panel, because the open paper is kept by the page and not by
   * the route.
   */
  detail: (paper: Paper, close: () => void) => ReactNode
  /** Dialogs of the page. */
  children?: ReactNode
}

/**
 * One table serves both kinds of paper, so 'acknowledged' and 'returned' stand side by side.
 * 'pending' is among the drafts since its number is still missing. A status that no group names
 * shows up under 'all' alone.
 */
const parts = {
  all: () => true,
  drafts: (status: string) => status === 'draft' || status === 'pending',
  final: (status: string) => ['sent', 'acknowledged', 'delivered'].includes(status),
  closed: (status: string) => ['returned', 'expired', 'cancelled', 'superseded'].includes(status),
}
type Part = keyof typeof parts

/** The papers between quote and invoice, drafts above all others. */
export function OrderPaperList<Paper extends OrderPaper>({
  title,
  tour,
  papers,
  address,
  numberOf,
  columns,
  create,
  emptyTitle,
  emptyText,
  detail,
  children,
}: OrderPaperListProps<Paper>) {
  const { t } = useTranslation()
  const [part, setPart] = useState<Part>('all')
  // Counts always run over all papers, so the numbers on the segments don't shrink with the search
  // or the chosen part.
  const inPart = (name: Part) => papers.filter(({ status = 'draft' }) => parts[name](status))
  const search = useMemo(
    () => (entries: readonly Paper[], query: string) => {
      const words = tokenizeSearchQuery(query)
      return entries.filter((paper) => {
        const { name, email, city } = paper.customerSnapshot ?? {}
        // join turns missing fields into empty strings, so a paper without a customer can still be
        // found by its number.
        const text = [numberOf(paper), name, email, city, paper.customerReference].join(' ').toLowerCase()
        // Each word has to occur, but in whatever order and field: “bonn 12” finds number 12 of a
        // customer in Bonn. No words at all match every paper. The text is in lower case, so the
        // words must be too.
        return words.every((word) => text.includes(word))
      })
    },
    [numberOf],
  )
  // A missing status is a draft here as in the counts; the two have to agree, or a segment would
  // show another number of papers than it announces.
  const entries = useMemo(() => papers.filter(({ status = 'draft' }) => parts[part](status)), [papers, part])
  const page = useListPage({
    entries,
    address,
    search,
    // Looks through all papers and not just the entries, so an address can open a paper that the
    // chosen part hides.
    find: (id) => papers.find((paper) => paper.id === id),
    // Lets the page drop the filter by part, which only this component can change.
    showAll: () => setPart('all'),
  })
  const names: Readonly<Record<Part, string>> = {
    all: t('orderPapers.part.all', 'All'),
    drafts: t('orderPapers.part.drafts', 'Drafts'),
    final: t('orderPapers.part.final', 'Final'),
    closed: t('orderPapers.part.closed', 'Closed'),
  }
  // The segments follow the order of the keys in parts.
  const segments = (Object.keys(parts) as Part[]).map((value) => ({
    value,
    label: names[value],
    count: inPart(value).length,
  }))
  useTopLine({ title })
  return (
    <>
      <SeoHead title={title} />
      <ListPage
        tour={tour}
        page={page}
        title={title}
        columns={columns}
        nameOf={(paper) => numberOf(paper) || paper.customerSnapshot?.name || title}
        search={t('orderPapers.search', 'Number, customer, reference')}
        views={{ value: part, onChange: setPart, entries: segments }}
        create={create}
        detail={(paper) => detail(paper, page.close)}
        empty={
          !page.query &&
          !papers.length && (
            <EmptyState
              illustration="list"
              title={emptyTitle}
              description={emptyText}
              action={{ label: create.label, onClick: create.onSelect }}
            />
          )
        }
      >
        {children}
      </ListPage>
    </>
  )
}
