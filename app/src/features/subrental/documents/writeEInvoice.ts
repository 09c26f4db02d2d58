import type { PdfDocuments } from '@/data/pdf'
import { missingForEInvoice } from '@/data/pdf/zugferd'
import { generateFacturXXml } from '@/data/pdf/zugferd/generateFacturXXml'

/** The invoice for programs alone; null as long as a tax number is missing that they ask for. */
export const writeEInvoice = (source: PdfDocuments['subrental']): Blob | null =>
  missingForEInvoice(source.invoice, source.contents.seller).length
    ? null
    : new Blob([generateFacturXXml(source)], { type: 'application/xml' })
