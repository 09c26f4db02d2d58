import { addRecord, updateRecord } from '@/core/records'
import {
  buildPdfTemplateRecord,
  type DocKind,
  defaultBlocks,
  defaultTemplateOf,
  type LayoutBlock,
  type PageStyle,
  sanitizePageStyle,
} from '@/data/pdf-templates'
import { type PdfTemplate, pdfTemplates } from '@/data/records/pdfTemplates'
import { getSetting, setSetting } from '@/shared/services/settings'
import { isRecord, nowIso } from '@/shared/utils/plain'

export interface Layout {
  blocks: LayoutBlock[]
  pageStyle: PageStyle
}

/** Where earlier versions kept the layout of invoices. */
const invoiceLayout = 'pdfLayoutBlocks.v1'

function readInvoiceLayout(): Partial<Layout> {
  const stored = getSetting<unknown>(invoiceLayout, null)
  if (Array.isArray(stored)) return { blocks: stored }
  if (!isRecord(stored) || !Array.isArray(stored.blocks)) return {}
  return { blocks: stored.blocks, pageStyle: sanitizePageStyle(stored.pageStyle) ?? {} }
}

/** The layout of a kind of paper as it is saved, or the standard one. */
export function layoutOf(templates: readonly PdfTemplate[], docKind: DocKind): Layout {
  const saved = defaultTemplateOf(templates, docKind)
  const earlier = !saved && docKind === 'invoice' ? readInvoiceLayout() : {}
  return {
    blocks: saved?.blocks ?? earlier.blocks ?? defaultBlocks(docKind),
    pageStyle: saved?.pageStyle ?? earlier.pageStyle ?? {},
  }
}

interface Place {
  docKind: DocKind
  /** The templates of the business whose books are open. */
  templates: readonly PdfTemplate[]
  companyId: string | null
  name: string
}

/** Each kind of paper has one layout. */
export function saveLayout(
  { docKind, templates, companyId, name }: Place,
  { blocks, pageStyle }: Layout,
): void {
  const saved = defaultTemplateOf(templates, docKind)
  const record = buildPdfTemplateRecord(
    { name, companyId, ...saved, docKind, blocks, pageStyle, isDefault: true },
    nowIso(),
  )
  if (saved) updateRecord(pdfTemplates, saved.id, () => record)
  else addRecord(pdfTemplates, record)
  if (docKind === 'invoice') setSetting(invoiceLayout, { blocks, pageStyle })
}
