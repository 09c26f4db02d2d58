import type { Invoice } from '@/data/records/invoices'

export interface InvoiceSort {
  column: 'invoiceNumber' | 'createdAt' | 'dueDate' | 'total'
  direction: 'asc' | 'desc'
}

// Made once: a locale's own comparison of 10,000 numbers would take seconds.
const { compare: compareNumbers } = new Intl.Collator(undefined, { numeric: true })

/** Days and times are in order as they are written. */
const compareTimes = (one = '', other = '') => {
  if (one === other) return 0
  if (one < other) return -1
  return 1
}

const newestFirst = (one: Invoice, other: Invoice) => compareTimes(other.createdAt, one.createdAt)

/** What has no number or no due date comes last in both directions. */
export function compareInvoices({ column, direction }: InvoiceSort) {
  const way = direction === 'desc' ? -1 : 1
  const order = (one: Invoice, other: Invoice): number => {
    if (column === 'total') return way * ((Number(one.total) || 0) - (Number(other.total) || 0))
    if (column === 'createdAt') {
      const { invoiceNumber: mine, ...first } = one
      const { invoiceNumber: theirs, ...second } = other
      // Numbers are given in the order of time. Drafts have none, and are what comes next.
      if (mine && theirs) return way * compareNumbers(mine, theirs)
      return mine || theirs
        ? way * (Number(!!theirs) - Number(!!mine))
        : way * compareTimes(first.createdAt, second.createdAt)
    }
    if (column !== 'invoiceNumber' && column !== 'dueDate') return 0
    const mine = one[column]
    const theirs = other[column]
    if (!mine || !theirs) return Number(!mine) - Number(!theirs)
    return way * (column === 'dueDate' ? compareTimes : compareNumbers)(mine, theirs)
  }
  return (one: Invoice, other: Invoice): number => order(one, other) || newestFirst(one, other)
}

export const toggledSort = (sort: InvoiceSort, column: InvoiceSort['column']): InvoiceSort => ({
  column,
  direction: sort.column === column && sort.direction === 'desc' ? 'asc' : 'desc',
})
