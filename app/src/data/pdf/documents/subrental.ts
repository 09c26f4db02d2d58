/*
 * Makes the quote or the invoice of a sub-rental from the same data, by way of the general invoice
 * payload. `payloadOf` adds what only a sub-rental has, and for a quote takes away what concerns
 * payment. `build` turns that into a definition, and for an invoice also adds the e-invoice mark
 * and the archive form. `finish` works on the finished file later and changes only invoices.
 */
import { depositText } from '@/data/rental/depositText'
import type { InvoiceDocument } from '../invoice/invoiceDocument'
import { invoicePayloadToComposerPayload } from '../invoice/invoicePayloadToComposerPayload'
import { asArchived, inItsTime, withEInvoice, withEInvoiceMark } from '../invoice/issuedFile'
import type { Paper, PdfDocument } from '../pdfDocument'
import { type ComposerLine, type ComposerPayload, salesDefinition } from '../sales'

export interface SubrentalPaper extends InvoiceDocument {
  kind: 'quote' | 'invoice'
  /** What the lines say besides those of any invoice, in the same order. */
  lines: Pick<ComposerLine, 'heading' | 'lineDiscount'>[]
  /** Terms and the like, from the sub-rental. */
  notes?: string
  /**
   * Becomes a remark in the closing of the letter. Zero or undefined adds none.
   */
  deposit?: number
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    subrental: SubrentalPaper
  }
}

function payloadOf(source: SubrentalPaper, paper: Paper): ComposerPayload {
  const { kind, lines, notes, deposit } = source
  const { t, locale } = paper
  const payload = invoicePayloadToComposerPayload(source, paper)
  const { greeting = [], closing = [] } = payload.letter ?? {}
  const remarks = [
    notes,
    deposit && depositText(t, locale, { amount: deposit, currency: payload.currency ?? 'EUR' }),
  ].filter((text): text is string => !!text)
  // Lines are matched by index, so both lists must keep the same order. The notes and the deposit
  // come before the closing that the invoice brings along.
  const common: ComposerPayload = {
    ...payload,
    lineItems: (payload.lineItems ?? []).map((line, index) => ({ ...line, ...lines[index] })),
    letter: { greeting, closing: [...remarks, ...closing] },
  }
  if (kind === 'invoice') return common
  const intro = t('subrentals.paper.quoteIntro', 'This is my quote for the gear you asked for:')
  // A quote asks for no payment yet: both texts are taken out here, the due date is set to null,
  // and the closing keeps only the remarks. Of the greeting just the first entry stays, followed
  // by the intro.
  const { dueText: _, paymentText: __, ...quote } = common
  return {
    ...quote,
    kind,
    invoice: { ...payload.invoice, docKind: t('invoice.pdf.quote', 'Quote'), dueAt: null },
    letter: { greeting: [...greeting.slice(0, 1), intro], closing: remarks },
  }
}

/** The quote or the invoice of a sub-rental. Both have the same lines, and the invoice carries them for programs too. */
const subrental: PdfDocument<SubrentalPaper> = {
  build(source, made) {
    // Payload and definition must both use this paper, not `made`, or their texts and layout could
    // differ.
    const paper = inItsTime(made, source)
    const definition = salesDefinition(payloadOf(source, paper), paper, source.layout)
    return source.kind === 'invoice'
      ? asArchived(withEInvoiceMark(definition, source, paper), paper)
      : definition
  },
  finish: (file, source, paper) => (source.kind === 'invoice' ? withEInvoice(file, source, paper) : file),
}
export default subrental
