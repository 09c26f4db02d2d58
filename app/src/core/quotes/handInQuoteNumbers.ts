import { readNumber } from '@/data/invoices'
import { customerQuotes } from '@/data/records/customerQuotes'
import { seriesOf } from '../companies'
import { businessDay, handInOnce } from '../invoices'
import { getLoaded, loadRecords } from '../records'
import { hashQuote } from './hashQuote'

/** The numbers of quotes that were sent, for a register that is new or was restored. */
export const handInQuoteNumbers = (): Promise<void> =>
  handInOnce('quote', async () => {
    await loadRecords(customerQuotes)
    return getLoaded(customerQuotes).flatMap((quote) => {
      const { id, quoteNumber: number, cancelsQuoteId: corrects = null, issueDate, sentAt } = quote
      const parts = readNumber(number)
      if (!number || !parts) return []
      return {
        documentId: id,
        companyId: seriesOf(quote).companyId ?? '',
        kind: 'quote',
        ...parts,
        number,
        corrects,
        issuedOn: sentAt ? businessDay(sentAt) : (issueDate ?? businessDay()),
        seal: () => hashQuote(quote),
      }
    })
  })
