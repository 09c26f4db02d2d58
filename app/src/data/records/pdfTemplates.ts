import type { LayoutBlock, PageStyle } from '@/data/pdf-templates'
import { type InState, recordList } from '../recordKind'

/** The layout of a business paper, as a list of blocks. */
export interface PdfTemplate {
  id: string
  userId?: string
  companyId?: string
  docKind?: 'invoice' | 'quote' | 'orderConfirmation' | 'deliveryNote' | 'mahnung'
  name?: string
  description?: string
  /** Papers of its kind have this layout. */
  isDefault?: boolean
  blocks?: LayoutBlock[]
  pageStyle?: PageStyle
  archivedAt?: string | null
  createdAt?: string
  updatedAt?: string
}

declare module '@/types/appState' {
  interface AppState {
    pdfTemplates: InState<typeof pdfTemplates>
  }
}

export const pdfTemplates = recordList<PdfTemplate>('pdfTemplates', {
  keepsDeleted: true,
  refersTo: { companyId: 'companies', userId: null },
})
