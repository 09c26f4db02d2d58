import type { LayoutTemplate } from '@/data/pdf-templates'
import type { DeliveryNote } from '@/data/records/deliveryNotes'
import type { PaperSeller } from '@/data/records/invoicePapers'
import type { OrderConfirmation } from '@/data/records/orderConfirmations'
import type { Paper } from '../pdfDocument'
import { watermark, watermarkColors } from '../sales'

/** What the papers between quote and invoice are made from. */
export interface OrderPaperDocument<T extends OrderConfirmation | DeliveryNote> {
  record: T
  seller: PaperSeller
  projectName?: string | undefined
  accentColor?: string | null
  /** The logo as a data address. */
  logo?: string | undefined
  /** The paper's layout; without one it has the standard look. */
  layout?: LayoutTemplate | null
}

/** Drafts and those that wait for their number say so across the page. */
export function markOf({ status = 'draft' }: { status?: string }, { t }: Pick<Paper, 't'>) {
  if (status === 'draft')
    return { background: watermark(t('invoice.pdf.draftMark', 'DRAFT'), watermarkColors.draft) }
  if (status === 'pending')
    return { background: watermark(t('invoice.pdf.pendingMark', 'PENDING'), watermarkColors.pending) }
  return {}
}
