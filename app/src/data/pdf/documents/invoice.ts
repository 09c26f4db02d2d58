import { isIssued } from '@/data/invoices'
import type { InvoiceDocument } from '../invoice/invoiceDocument'
import { invoicePayloadToComposerPayload } from '../invoice/invoicePayloadToComposerPayload'
import { asArchived, inItsTime, withEInvoice, withEInvoiceMark } from '../invoice/issuedFile'
import type { PdfDocument } from '../pdfDocument'
import { salesDefinition, watermark, watermarkColors } from '../sales'

declare module '../pdfDocument' {
  interface PdfDocuments {
    invoice: InvoiceDocument
  }
}

/** Whether the file carries an invoice for programs: no draft does, and nothing that is marked as a copy. */
const isEInvoice = ({ invoice, layout }: InvoiceDocument): boolean =>
  isIssued(invoice) && !layout?.blocks.some(({ kind }) => kind === 'watermark')

/** Invoices, and what is one to the books: cancellations, corrections and down payments. */
const invoice: PdfDocument<InvoiceDocument> = {
  build(source, made) {
    const paper = inItsTime(made, source)
    const { t } = paper
    const payload = invoicePayloadToComposerPayload(source, paper)
    const definition = salesDefinition(payload, paper, source.layout)
    if (isIssued(source.invoice)) {
      // Papers from before the mark stay the same file whenever they are made.
      const isMarked = isEInvoice(source) && source.contents.namesEInvoice
      return asArchived(isMarked ? withEInvoiceMark(definition, source, paper) : definition, paper)
    }
    const isPending = source.invoice.status === 'pending'
    return {
      ...definition,
      background: isPending
        ? watermark(t('invoice.pdf.pendingMark', 'PENDING'), watermarkColors.pending)
        : watermark(t('invoice.pdf.draftMark', 'DRAFT'), watermarkColors.draft),
    }
  },
  finish: (file, source, paper) => (isEInvoice(source) ? withEInvoice(file, source, paper) : file),
}
export default invoice
