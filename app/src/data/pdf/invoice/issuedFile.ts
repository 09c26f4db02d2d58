import type { TDocumentDefinitions } from 'pdfmake/interfaces'
import type { Paper } from '../pdfDocument'
import { missingForEInvoice } from '../zugferd'
import { embedZUGFeRDIntoPdf } from '../zugferd/embedZUGFeRDIntoPdf'
import { generateFacturXXml } from '../zugferd/generateFacturXXml'
import type { InvoiceDocument } from './invoiceDocument'

/** An issued invoice is the same file whenever it is made: it tells the time at which it was closed. */
export const inItsTime = (paper: Paper, { contents }: InvoiceDocument): Paper => ({
  ...paper,
  createdAt: contents.renderedAt ?? paper.createdAt,
})

/** To be kept for years. */
export const asArchived = (definition: TDocumentDefinitions, paper: Paper): TDocumentDefinitions => ({
  ...definition,
  info: { ...definition.info, modDate: new Date(paper.createdAt) },
  subset: 'PDF/A-3b',
  version: '1.7',
})

/** With the same invoice for programs in it, unless the tax numbers are missing that they ask for. */
export const withEInvoice = (file: Uint8Array<ArrayBuffer>, source: InvoiceDocument, paper: Paper) =>
  missingForEInvoice(source.invoice, source.contents.seller).length
    ? file
    : embedZUGFeRDIntoPdf(file, generateFacturXXml(source), inItsTime(paper, source).createdAt)
