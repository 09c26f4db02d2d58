/*
 * Chooses the title, the reference to a corrected invoice and the sentences around the lines. The
 * flags for cancellation and correction steer both title and letter, and are tested in the same
 * order, so the two agree when more than one is set.
 */
import { isClosingInvoice } from '@/data/invoices'
import type { Translate } from '@/i18n'
import { formatPdfDate } from '@/shared/utils/paperDates'
import type { InvoiceDocument } from './invoiceDocument'

/** What the paper is called: the law gives "credit note" another meaning than people do. */
export function titleOf(invoice: InvoiceDocument['invoice'], t: Translate): string {
  // The first flag that is set wins: a cancelled down payment invoice is titled "Cancellation",
  // not "Down payment invoice".
  const { isStorno, isCreditNote, isAbschlag } = invoice
  if (isStorno) return t('invoice.pdf.cancellation', 'Cancellation')
  if (isCreditNote) return t('invoice.pdf.correction', 'Invoice correction')
  if (isAbschlag) return t('invoice.pdf.downPayment', 'Down payment invoice')
  return isClosingInvoice(invoice)
    ? t('invoice.pdf.closing', 'Final invoice')
    : t('invoice.pdf.invoice', 'Invoice')
}

/** "Invoice RE-2026-0007 of 19 February 2026", for a paper that takes it back or corrects it. */
export function correctedText({ contents }: InvoiceDocument, t: Translate, locale: string): string {
  const { invoiceNumber = '', invoiceDate } = contents.corrects ?? {}
  // Without a number there is nothing to refer to, so the subtitle is empty even if a date is
  // known.
  if (!invoiceNumber) return ''
  const date = formatPdfDate(invoiceDate, locale)
  return date
    ? t('invoice.pdf.ofInvoiceDated', 'Invoice {number} of {date}', { number: invoiceNumber, date })
    : t('invoice.pdf.ofInvoice', 'Invoice {number}', { number: invoiceNumber })
}

interface Letter {
  greeting: string[]
  closing: string[]
}

/** The words around the lines, in the customer's language. */
export function buildInvoiceLetterTexts({ invoice, contents }: InvoiceDocument, t: Translate): Letter {
  const { customerSnapshot = {}, isStorno, isCreditNote } = invoice
  // Any string in `renter_name` goes before the customer's name, even an empty one, which then
  // leads to "Dear Customer,".
  const name = typeof contents.renter_name === 'string' ? contents.renter_name : customerSnapshot.name
  const { intro, signatureLine } = contents.texts ?? {}
  // The name "Elm" gives "Dear Elm," for a consumer and "Dear Elm Team," for everyone else.
  const greeting = !name
    ? t('invoice.pdf.greetingFallback', 'Dear Customer,')
    : customerSnapshot.customerType === 'consumer'
      ? t('invoice.pdf.greetingPerson', 'Dear {name},', { name })
      : t('invoice.pdf.greeting', 'Dear {name} Team,', { name })
  // The seller's own intro replaces only the ordinary sentence; cancellations and corrections keep
  // their fixed wording.
  const opening = isStorno
    ? t('invoice.pdf.cancellationIntro', 'I hereby cancel the invoice named above in full:')
    : isCreditNote
      ? t('invoice.pdf.correctionIntro', 'I hereby correct the invoice named above:')
      : intro || t('invoice.pdf.invoiceIntro', 'I hereby invoice you for the following services:')
  const isReversal = isStorno || isCreditNote
  const thanks = isReversal ? '' : t('invoice.pdf.thankYou', 'Thank you for your order and trust!')
  // Empty sentences are dropped, so a reversal without a signature line has an empty closing.
  return { greeting: [greeting, opening], closing: [thanks, signatureLine ?? ''].filter(Boolean) }
}
