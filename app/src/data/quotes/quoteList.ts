import type { Quote, QuoteStatus } from '@/data/records/customerQuotes'
import { normalizeSearchText } from '@/shared/utils/searchUtils'
import { isReplaced } from './billable'
import { worthOf } from './quoteLines'

/** What a list says of a quote: one whose last day is over shows as expired before that is stored. */
export function listStatusOf(quote: Quote, today: string): QuoteStatus {
  const { status = 'draft', validUntil } = quote
  if (isReplaced(quote)) return 'superseded'
  return status === 'sent' && validUntil && validUntil < today ? 'expired' : status
}

const texts = new WeakMap<object, string>()

/** All that somebody may remember of a quote. It is put together once, as lists are searched on every key. */
export function quoteSearchText(quote: Quote | null | undefined): string {
  if (typeof quote !== 'object' || !quote) return ''
  const known = texts.get(quote)
  if (known !== undefined) return known
  const { name, email, street, city } = quote.customerSnapshot ?? {}
  const parts = [
    quote.quoteNumber,
    name,
    email,
    street,
    city,
    quote.poNumber,
    quote.publicNotes,
    ...(quote.lineItems ?? []).map(({ description }) => description),
  ]
  const text = normalizeSearchText(parts.filter(Boolean).join(' '))
  texts.set(quote, text)
  return text
}

export interface QuoteFilter {
  /** The statuses with commas between them; empty means all. */
  statusFilter?: string
  searchTerm?: string
}

export function filterQuotes(
  quotes: readonly Quote[],
  { statusFilter = '', searchTerm = '' }: QuoteFilter,
  today: string,
): Quote[] {
  if (!Array.isArray(quotes)) return []
  const wanted = statusFilter.split(',').flatMap((status) => status.trim() || [])
  const text = normalizeSearchText(searchTerm.trim())
  return (quotes as Quote[]).filter(
    (quote) =>
      quote &&
      !quote.deletedAt &&
      (!wanted.length || wanted.includes(listStatusOf(quote, today))) &&
      (!text || quoteSearchText(quote).includes(text)),
  )
}

export interface QuoteSort {
  column: 'quoteNumber' | 'issueDate' | 'validUntil' | 'total' | 'createdAt'
  direction: 'asc' | 'desc'
}

// Made once: a locale's own comparison of 5,000 numbers would take seconds.
const { compare: compareNumbers } = new Intl.Collator(undefined, { numeric: true })

/** Days and times are in order as they are written. */
const compareTexts = (one: string | null | undefined, other: string | null | undefined) => {
  if ((one ?? '') === (other ?? '')) return 0
  if ((one ?? '') < (other ?? '')) return -1
  return 1
}

const missingLast = (one: unknown, other: unknown) => Number(!one) - Number(!other)
const amount = (value: unknown) => Number(value) || 0

const columns: Readonly<Record<string, (one: Quote, other: Quote, way: 1 | -1) => number>> = {
  quoteNumber: (one, other, way) =>
    way * (amount(one.quoteNumberYear) - amount(other.quoteNumberYear)) ||
    missingLast(one.quoteNumber, other.quoteNumber) ||
    way * compareNumbers(one.quoteNumber ?? '', other.quoteNumber ?? ''),
  issueDate: (one, other, way) => way * compareTexts(one.issueDate, other.issueDate),
  validUntil: (one, other, way) =>
    missingLast(one.validUntil, other.validUntil) || way * compareTexts(one.validUntil, other.validUntil),
  total: (one, other, way) => way * (worthOf(one) - worthOf(other)),
}

const isDraft = ({ status = 'draft' }: Quote) => status === 'draft'

/** Drafts come first in both directions: they wait for whoever looks. */
export const compareQuotesForList =
  (column: string, direction: string) =>
  (one: Quote, other: Quote): number =>
    Number(isDraft(other)) - Number(isDraft(one)) ||
    (Object.hasOwn(columns, column) ? columns[column]?.(one, other, direction === 'asc' ? 1 : -1) : 0) ||
    compareTexts(other.createdAt, one.createdAt)
