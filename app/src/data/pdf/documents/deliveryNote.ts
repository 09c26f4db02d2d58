/*
 * Prepares a delivery note for the layout shared with the sales papers: the record is filled up,
 * wrapped with a short letter, turned into a payload by the adapter and handed to salesDefinition.
 */
import type { DeliveryNote } from '@/data/records/deliveryNotes'
import { markOf, type OrderPaperDocument } from '../order-papers/orderPaperDocument'
import type { Paper, PdfDocument } from '../pdfDocument'
import { salesDefinition } from '../sales'
import { deliveryNoteToComposerPayload } from '../sales/adapters/deliveryNote'
import { hadFormerHead } from '../sales/formerHead'

declare module '../pdfDocument' {
  interface PdfDocuments {
    deliveryNote: OrderPaperDocument<DeliveryNote>
  }
}

/** The line above the table that names the paper which this one follows. */
function sourceText({ sourceRefs = [] }: DeliveryNote, { t }: Paper): string {
  // Only the first reference is named. Without one, or without its number, the line stays out; any
  // kind other than a quote is worded as an order confirmation.
  const { kind, number } = sourceRefs[0] ?? {}
  if (!number) return ''
  return kind === 'quote'
    ? t('invoice.pdf.toQuote', 'On quote {number}', { number })
    : t('invoice.pdf.toOrderConfirmation', 'On order confirmation {number}', { number })
}

/** What was handed over, to be signed by whoever takes it. It names no prices. */
const deliveryNote: PdfDocument<OrderPaperDocument<DeliveryNote>> = {
  build(source, paper) {
    const { record, layout, projectName } = source
    const lineItems = (record.lineItems ?? []).map(({ substitutionNote, ...line }) => ({
      ...line,
      substitutionNote: substitutionNote ?? '',
    }))
    // Blank texts are removed, so that neither part of the letter holds an empty paragraph.
    const letter = {
      greeting: [sourceText(record, paper)].filter(Boolean),
      closing: [record.notes ?? ''].filter((text) => text.trim()),
    }
    const payload = deliveryNoteToComposerPayload(
      { ...source, record: { ...record, lineItems, linkedProjectName: projectName ?? null }, letter },
      paper,
    )
    // Only an issued note can get the former head, judged by when it was created; a draft or a
    // pending one does not.
    const isIssued = record.status !== 'draft' && record.status !== 'pending'
    const hasFormerHead = isIssued && hadFormerHead(record.createdAt)
    // The result of markOf is spread last, so its keys win over those of the definition.
    return { ...salesDefinition({ ...payload, hasFormerHead }, paper, layout), ...markOf(record, paper) }
  },
}
export default deliveryNote
