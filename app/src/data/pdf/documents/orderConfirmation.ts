import type { OrderConfirmation } from '@/data/records/orderConfirmations'
import { markOf, type OrderPaperDocument } from '../order-papers/orderPaperDocument'
import type { PdfDocument } from '../pdfDocument'
import { salesDefinition } from '../sales'
import { orderConfirmationToComposerPayload } from '../sales/adapters/orderConfirmation'
import { hadFormerHead } from '../sales/formerHead'

declare module '../pdfDocument' {
  interface PdfDocuments {
    orderConfirmation: OrderPaperDocument<OrderConfirmation>
  }
}

/** Confirms in writing what a customer has ordered. It asks for no money. */
const orderConfirmation: PdfDocument<OrderPaperDocument<OrderConfirmation>> = {
  build(source, paper) {
    const { record, layout, projectName } = source
    const number = record.sourceRefs?.find(({ kind }) => kind === 'quote')?.number
    const reference = number
      ? paper.t('invoice.pdf.confirmsQuote', 'This order confirmation refers to quote {number}', { number })
      : ''
    const letter = {
      greeting: [reference].filter(Boolean),
      closing: [record.notes ?? ''].filter((text) => text.trim()),
    }
    const payload = orderConfirmationToComposerPayload(
      { ...source, record: { ...record, linkedProjectName: projectName ?? null }, letter },
      paper,
    )
    const isIssued = record.status !== 'draft' && record.status !== 'pending'
    const hasFormerHead = isIssued && hadFormerHead(record.issueDate ?? record.createdAt)
    return { ...salesDefinition({ ...payload, hasFormerHead }, paper, layout), ...markOf(record, paper) }
  },
}
export default orderConfirmation
