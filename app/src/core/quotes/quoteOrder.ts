import { deductionLines, downPaymentsIn, openAmountOf } from '@/data/invoices'
import { inPaperLanguage } from '@/data/pdf/paperTexts'
import type { Quote } from '@/data/records/customerQuotes'
import { type Invoice, invoices } from '@/data/records/invoices'
import { stableId } from '@/shared/utils/stableId'
import { getIssuer } from '../companies'
import { getLoaded } from '../records'

/** Joins the invoice of a quote's deposit with the one that bills the rest, also after another quote has replaced it. */
export const orderIdOf = ({ id, depositQuoteId }: Pick<Quote, 'id' | 'depositQuoteId'>): string =>
  stableId(`order of quote ${depositQuoteId ?? id}`)

/** What the invoice of an order takes off: its deposit, once that is paid. */
export async function deductionsOf(quote: Quote): Promise<Pick<Invoice, 'chainId' | 'lineItems'>> {
  const chainId = orderIdOf(quote)
  const all = getLoaded(invoices)
  const before = downPaymentsIn(all, chainId)
  if (!before.length) return {}
  const language = quote.customerSnapshot?.customerLanguage ?? getIssuer(quote).language
  const paid = before.filter((invoice) => openAmountOf(invoice, all) === 0)
  const lineItems = await inPaperLanguage(language, (t) =>
    paid.flatMap((invoice) => deductionLines(invoice, all, { t, locale: language })),
  )
  return { chainId, lineItems }
}
