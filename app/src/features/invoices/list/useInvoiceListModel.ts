import { useMemo, useState } from 'react'
import {
  compareInvoices,
  filterInvoices,
  type InvoiceFilter,
  type InvoiceSort,
  noFilter,
  toggledSort,
} from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'

/** The latest invoices come first. */
const initialSort: InvoiceSort = { column: 'createdAt', direction: 'desc' }

interface ShownInvoices {
  invoices: readonly Invoice[]
  /** What is still to be paid, by invoice. */
  open: ReadonlyMap<string, number>
}

/** What of the list is shown, and in which order. Both begin anew with each visit. */
export function useInvoiceListModel({ invoices, open }: ShownInvoices) {
  const [filter, replaceFilter] = useState(noFilter)
  const [sort, replaceSort] = useState(initialSort)
  const visible = useMemo(
    () => [...filterInvoices(invoices, filter, open)].sort(compareInvoices(sort)),
    [invoices, filter, open, sort],
  )
  return {
    filter,
    setFilter: (patch: Partial<InvoiceFilter>) => replaceFilter((before) => ({ ...before, ...patch })),
    clearFilters: () => replaceFilter(noFilter),
    /** What the dialog has narrowed down. The year is seen, and chosen, beside the title. */
    hasActiveFilters: Object.entries(filter).some(([name, value]) => name !== 'year' && value !== ''),
    sort,
    setSort: (patch: Partial<InvoiceSort>) => replaceSort((before) => ({ ...before, ...patch })),
    toggleSort: (column: InvoiceSort['column']) => replaceSort((before) => toggledSort(before, column)),
    visible,
  }
}

export type InvoiceListModel = ReturnType<typeof useInvoiceListModel>
