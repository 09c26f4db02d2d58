import { isIssued } from '@/data/invoices'
import type { InvoiceDocument } from '../invoice/invoiceDocument'
import { invoicePayloadToComposerPayload } from '../invoice/invoicePayloadToComposerPayload'
import type { Paper, PdfDocument } from '../pdfDocument'
import { salesDefinition, watermark, watermarkColors } from '../sales'
import { missingForEInvoice } from '../zugferd'
import { embedZUGFeRDIntoPdf } from '../zugferd/embedZUGFeRDIntoPdf'
import { generateFacturXXml } from '../zugferd/generateFacturXXml'

declare module '../pdfDocument' {
  interface PdfDocuments {
    invoice: InvoiceDocument
  }
}

/** An issued invoice is the same file whenever it is made: it tells the time at which it was closed. */
const inItsTime = (paper: Paper, { contents }: InvoiceDocument): Paper => ({
  ...paper,
  createdAt: contents.renderedAt ?? paper.createdAt,
})

/** Only a binding invoice carries the one for programs: no draft, and nothing that is marked as a copy. */
const isEInvoice = ({ invoice, contents, layout }: InvoiceDocument): boolean =>
  isIssued(invoice) &&
  !layout?.blocks.some(({ kind }) => kind === 'watermark') &&
  !missingForEInvoice(invoice, contents.seller).length

/** Invoices, and what is one to the books: cancellations, corrections and down payments. */
const invoice: PdfDocument<InvoiceDocument> = {
  build(source, made) {
    const paper = inItsTime(made, source)
    const { t } = paper
    const payload = invoicePayloadToComposerPayload(source, paper)
    const definition = salesDefinition(payload, paper, source.layout)
    if (isIssued(source.invoice)) {
      const info = { ...definition.info, modDate: new Date(paper.createdAt) }
      return { ...definition, info, subset: 'PDF/A-3b', version: '1.7' }
    }
    const isPending = source.invoice.status === 'pending'
    return {
      ...definition,
      background: isPending
        ? watermark(t('invoice.pdf.pendingMark', 'PENDING'), watermarkColors.pending)
        : watermark(t('invoice.pdf.draftMark', 'DRAFT'), watermarkColors.draft),
    }
  },
  finish: (file, source, paper) =>
    isEInvoice(source)
      ? embedZUGFeRDIntoPdf(file, generateFacturXXml(source), inItsTime(paper, source).createdAt)
      : file,
}
export default invoice
