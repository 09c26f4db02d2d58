import { mapRecords, record, withFields, withRowIds } from '@/shared/utils/shape'
import { projectSection } from '../../recordSection'

export interface QuoteItem {
  id?: string
  name: string
  quantity: number
  /** Price of one unit for a day. */
  dailyRate: number | null
  lineTotal: number | null
}

/** What a rental house offers for the project. */
export interface ParsedRentalQuote {
  /** Whoever offers, where an assistant has read it. */
  rentalHouse?: string | null
  items: QuoteItem[]
  total: number | null
  /** Sum without tax. */
  subtotal: number | null
  /** "CHF"; without one it is that of the user. */
  currency?: string | null
  /** What the house takes off the sum of its lines. */
  discount?: number
  /** "YYYY-MM-DD" */
  rentalStartDate: string | null
  rentalEndDate: string | null
  /** Lines of the quote that nobody could read. */
  unread?: string[]
}

declare module '@/types/project' {
  interface ProjectSections {
    /** Holds prices: only members who may see the budget get it. */
    parsedRentalQuote?: ParsedRentalQuote
  }
}

export const parsedRentalQuote = projectSection('parsedRentalQuote', {
  read: (stored) => {
    const quote: Partial<ParsedRentalQuote> = record(stored)
    return withFields(quote as ParsedRentalQuote, {
      items: withRowIds(mapRecords<QuoteItem & { id: string }>(quote.items, (item) => item)),
    })
  },
})
