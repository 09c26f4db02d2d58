import { useState } from 'react'
import { hasMoreToBill, readOffers } from '@/core/invoices'
import { cancelQuote, convertToInvoice, sendQuote } from '@/core/quotes'
import { QuoteStornoRpcError } from '@/data/quotes'
import type { QuoteLetter } from '@/data/quotes/services/quoteQueueService'
import type { Quote } from '@/data/records/customerQuotes'
import { useTranslation } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { sendPorts } from './sendPorts'
import type { ActionResult, QuoteActions } from './useQuoteActionDialogs'

/** What can be done with a quote. Each answers what comes of it, and never throws. */
export function useQuoteEditorActions({ id }: Quote): QuoteActions {
  const { t } = useTranslation()
  const [isPending, setIsPending] = useState(false)
  const stornoTexts = {
    Q0001: t(
      'quotes.storno.unknown',
      'The register does not know this quote. It may belong to another account.',
    ),
    Q0002: t('quotes.storno.already', 'This quote is canceled already.'),
    Q0003: t('quotes.storno.never', 'Only quotes that were sent can be canceled.'),
    P0030: t(
      'quotes.storno.closed',
      'This quote was declined or billed meanwhile: nothing is left to cancel.',
    ),
  }
  const wordsOf = (error: unknown): string => {
    if (error instanceof QuoteStornoRpcError) return stornoTexts[error.code]
    if ((error as { code?: string }).code === 'P0031') {
      return t(
        'quotes.storno.accepted',
        'The customer has just accepted this quote. If you cancel it all the same, tell them first.',
      )
    }
    if ((error as { code?: string }).code === 'OFFLINE' || error instanceof TypeError) {
      return t(
        'quotes.actions.offline',
        'The server cannot be reached. Nothing has changed. Try again with a network.',
      )
    }
    return t('quotes.actions.failed', 'That did not work, and nothing has changed. Try again.')
  }
  const attempt =
    (work: (input: unknown) => Promise<Omit<ActionResult, 'ok'>>) => async (input?: unknown) => {
      setIsPending(true)
      try {
        return { ok: true, ...(await work(input)) }
      } catch (error) {
        reportWarn({ message: 'An action on a quote failed', error, source: 'useQuoteEditorActions' })
        return { ok: false, error: { message: wordsOf(error) } }
      } finally {
        setIsPending(false)
      }
    }
  return {
    isPending,
    send: attempt(async (letter) => {
      const sent = await sendQuote(id, letter as QuoteLetter | undefined, sendPorts)
      return sent?.status === 'sent' ? { redirectTo: `/accounting/quotes/${id}` } : {}
    }),
    storno: attempt(async () => ({ data: await cancelQuote(id) })),
    convertToInvoice: attempt(async (options) => {
      const invoice = await convertToInvoice(id, options as Parameters<typeof convertToInvoice>[1])
      if (!invoice) throw new Error('The quote cannot be billed')
      const { linkedProjectId } = invoice
      const offers = linkedProjectId ? await readOffers(invoice, linkedProjectId) : null
      // Overtime and receipts are known once the job is done: the invoice asks for them.
      const isMore = invoice.status === 'draft' && offers && hasMoreToBill(offers.groups)
      return {
        redirectTo: `/accounting/invoices/${invoice.id}`,
        ...(isMore && { state: { firstDialog: 'source' } }),
      }
    }),
  }
}
