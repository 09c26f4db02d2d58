import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces'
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

/** The paper as a PDF that can be kept for years. */
export const asArchived = (definition: TDocumentDefinitions, paper: Paper): TDocumentDefinitions => ({
  ...definition,
  info: { ...definition.info, modDate: new Date(paper.createdAt) },
  subset: 'PDF/A-3b',
  version: '1.7',
})

/** Whether the paper has an invoice for programs in it: these ask for tax numbers. */
const holdsEInvoice = ({ invoice, contents }: InvoiceDocument): boolean =>
  !missingForEInvoice(invoice, contents.seller).length

/** Says at the foot of the first page that programs can read it, below whatever stands there. */
export function withEInvoiceMark(
  definition: TDocumentDefinitions,
  source: InvoiceDocument,
  { t, colors }: Paper,
): TDocumentDefinitions {
  if (!holdsEInvoice(source)) return definition
  const { footer, pageMargins } = definition
  const left = Array.isArray(pageMargins) ? (pageMargins[0] ?? 40) : 40
  const text = t('invoice.pdf.eInvoice', 'This PDF is an e-invoice (EN 16931): programs can read it.')
  return {
    ...definition,
    footer: (page, pages, size) => [
      (typeof footer === 'function' ? footer(page, pages, size) : footer) ?? '',
      ...(page === 1
        ? [
            {
              text,
              fontSize: 6,
              color: colors.muted,
              margin: [left, 2, 0, 0],
            } as Content,
          ]
        : []),
    ],
  }
}

/** Puts the invoice for programs into the file, unless the tax numbers are missing that they ask for. */
export const withEInvoice = (file: Uint8Array<ArrayBuffer>, source: InvoiceDocument, paper: Paper) =>
  !holdsEInvoice(source)
    ? file
    : embedZUGFeRDIntoPdf(file, generateFacturXXml(source), inItsTime(paper, source).createdAt)
