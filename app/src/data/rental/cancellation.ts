import type { Quote, QuoteStatus } from '@/data/records/customerQuotes'

/** Their customers count on the gear, or have paid for it. */
const blocking: ReadonlySet<QuoteStatus | undefined> = new Set([
  'pending',
  'sent',
  'accepted',
  'converted_to_invoice',
  'converted_to_contract',
])

export interface SubrentalCancellationCheck {
  blockingQuotes: { id: string; status: QuoteStatus | undefined; quoteNumber: string | null }[]
  canCancel: boolean
  /** The numbers of these quotes. */
  blockingMessage: string
}

/** A sub-rental stays as long as quotes that are built on it do. */
export function checkSubrentalCancellation(
  subrentalId: string | null | undefined,
  quotes: readonly Quote[] | null | undefined,
): SubrentalCancellationCheck {
  const blockingQuotes = (subrentalId ? (quotes ?? []) : [])
    .filter(
      ({ status, sourceRefs }) =>
        blocking.has(status) &&
        sourceRefs?.some(({ kind, id }) => kind === 'subrental' && id === subrentalId),
    )
    .map(({ id, status, quoteNumber = null }) => ({ id, status, quoteNumber }))
  return {
    blockingQuotes,
    canCancel: !blockingQuotes.length,
    blockingMessage: blockingQuotes
      .map(({ quoteNumber }) => quoteNumber?.trim() || '(ohne Nummer)')
      .join(', '),
  }
}
