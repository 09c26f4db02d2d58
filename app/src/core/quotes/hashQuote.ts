import { computeQuoteTotals, toInvoiceLine } from '@common/sales/quotes'
import type { Quote, SignatureEnvelope } from '@/data/records/customerQuotes'
import { computeHash } from '@/data/sync/rows/computeHash'

/**
 * The hash of everything that a customer agrees to, and of nothing else: costs, notes and the last day may change. The
 * same contents have the same hash on each device.
 */
export function hashQuote(quote: Quote): Promise<string> {
  const { customerSnapshot, lineItems = [], globalDiscount = null, agbAttachmentId = null } = quote
  const { taxTreatment = 'standard', currency = 'EUR', bindingMode = 'binding' } = quote
  const { contractType = 'mietvertrag', publicNotes = '', poNumber = '' } = quote
  const { leistungsdatumStart = null, leistungsdatumEnd = null, deposit } = quote
  return computeHash({
    lines: lineItems.map((line, index) => ({
      ...toInvoiceLine(line, index),
      kind: line.kind ?? 'regular',
      group: line.alternativeGroupId ?? null,
    })),
    totals: computeQuoteTotals(quote),
    customer: customerSnapshot ?? null,
    terms: agbAttachmentId,
    globalDiscount,
    taxTreatment,
    currency,
    bindingMode,
    contractType,
    publicNotes,
    poNumber,
    leistungsdatumStart,
    leistungsdatumEnd,
    // Quotes without a deposit keep the hash that they had before there were deposits.
    ...(deposit?.value && { deposit }),
  })
}

/** Whether nobody can say at once that the customer has read of a deposit: earlier versions send a quote without it. */
export const isDepositUnsure = ({ deposit, sentPaper, contentHashAtSent }: Quote): boolean =>
  !!deposit?.value && !sentPaper && !!contentHashAtSent

/** The quote as its customer got it: without a deposit that was not sent with it. */
export async function asSent(quote: Quote): Promise<Quote> {
  const withoutDeposit = { ...quote, deposit: null }
  const isLeftOut = isDepositUnsure(quote) && quote.contentHashAtSent === (await hashQuote(withoutDeposit))
  return isLeftOut ? withoutDeposit : quote
}

/** The customer's signature, where it stands for the quote as it is. After an edit or a merge it may not. */
export async function signatureOf(quote: Quote): Promise<SignatureEnvelope | null> {
  const envelope = quote.signatureEnvelope
  if (envelope?.status !== 'signed') return null
  return envelope.contentHash === (await hashQuote(quote)) ? envelope : null
}
