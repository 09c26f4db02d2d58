import type { Invoice } from '@/data/records/invoices'
import type { Paper } from '../../pdfDocument'
import type { ComposerPayload } from '../composerPayload'
import { commonPayload, type SalesSource } from './salesRecord'

export interface MahnungRecord {
  mahnung: { sentAt?: string | null; totalDemanded?: number }
  invoice: Invoice
  /** What the letter is called at its stage. */
  title?: string
}

/** A reminder is a letter about an invoice: it repeats none of its lines. */
export function mahnungToComposerPayload(
  { record: { mahnung, invoice, title }, ...source }: SalesSource<MahnungRecord>,
  { t }: Pick<Paper, 't'>,
): ComposerPayload {
  const project = invoice.customerSnapshot?.projectNameAtCreation ?? null
  return {
    kind: 'mahnung',
    ...commonPayload({ ...source, record: { ...invoice, linkedProjectName: project } as never }),
    invoice: {
      docKind: title || t('invoice.pdf.reminder', 'Reminder'),
      invoiceNumber: invoice.invoiceNumber ?? '',
      issuedAt: mahnung.sentAt ?? null,
      dueAt: invoice.dueDate ?? null,
      customerReference: invoice.customerReference ?? null,
    },
    total: mahnung.totalDemanded ?? invoice.total ?? 0,
  }
}
