import type { PdfTemplate } from '@/data/records/pdfTemplates'
import { generateId } from '@/shared/utils/generateId'
import { deepClone, isRecord } from '@/shared/utils/plain'
import { text } from '@/shared/utils/shape'
import type { LayoutBlock } from './blocks'
import { type DocKind, defaultBlocks, docKinds } from './defaultBlocks'
import { type PageStyle, sanitizePageStyle } from './pageStyle'

/** A layout as papers are made from it, live or frozen with one of them. */
export interface LayoutTemplate {
  id?: string
  blocks: LayoutBlock[]
  pageStyle?: PageStyle
}

const needTime = (nowIso: unknown, caller: string): string => {
  if (typeof nowIso === 'string' && nowIso) return nowIso
  throw new Error(`${caller}: nowIso is required (this module is pure).`)
}

/** A layout as it is stored, made anew from the fields that it may have. */
export function buildPdfTemplateRecord(input: unknown, nowIso: string): PdfTemplate {
  const caller = 'buildPdfTemplateRecord'
  if (!isRecord(input)) throw new Error(`${caller}: input object is required.`)
  const docKind = docKinds.find((kind) => kind === input.docKind)
  if (!docKind) throw new Error(`${caller}: unknown docKind '${String(input.docKind)}'.`)
  const updatedAt = needTime(nowIso, caller)
  const pageStyle = sanitizePageStyle(input.pageStyle)
  const companyId = text(input.companyId)
  return {
    id: text(input.id) || generateId(),
    userId: text(input.userId),
    ...(companyId && { companyId }),
    docKind,
    name: text(input.name),
    description: text(input.description),
    isDefault: input.isDefault === true,
    blocks: Array.isArray(input.blocks) ? deepClone(input.blocks) : defaultBlocks(docKind),
    ...(pageStyle && { pageStyle }),
    archivedAt: text(input.archivedAt) || null,
    createdAt: text(input.createdAt) || updatedAt,
    updatedAt,
  }
}

const blocksIn = (template: unknown): LayoutBlock[] | null =>
  isRecord(template) && Array.isArray(template.blocks) && template.blocks.length ? template.blocks : null

export interface RenderedTemplate {
  renderedTemplateId?: string | null
  renderedTemplateSnapshot?: { blocks: LayoutBlock[]; pageStyle?: PageStyle; frozenAt: string } | null
}

/** Keeps with a paper the layout that it was made with, whatever becomes of that one. */
export function freezeRenderedTemplate<T>(
  document: T,
  template: unknown,
  nowIso: string,
): T & RenderedTemplate {
  const blocks = blocksIn(template)
  if (!isRecord(document) || !blocks || !isRecord(template)) return document as T & RenderedTemplate
  const frozenAt = needTime(nowIso, 'freezeRenderedTemplate')
  const pageStyle = sanitizePageStyle(template.pageStyle)
  return {
    ...document,
    renderedTemplateId: text(template.id) || null,
    renderedTemplateSnapshot: { blocks: deepClone(blocks), ...(pageStyle && { pageStyle }), frozenAt },
  }
}

export function getRenderedSnapshot(document: unknown): LayoutTemplate | null {
  const snapshot = isRecord(document) ? document.renderedTemplateSnapshot : null
  const blocks = blocksIn(snapshot)
  const pageStyle = isRecord(snapshot) ? sanitizePageStyle(snapshot.pageStyle) : null
  return blocks && { blocks, ...(pageStyle && { pageStyle }) }
}

interface Wanted {
  /** The record of the paper, with what was frozen of it. */
  entity?: unknown
  pdfTemplates?: readonly PdfTemplate[]
  docKind: DocKind
  /** The user prints with own layouts. */
  enabled?: boolean
}

/** Two devices may each have made a default: the one that was edited last stands, on all of them. */
export const defaultTemplateOf = (templates: readonly PdfTemplate[], docKind: DocKind) =>
  templates
    .filter((template) => template.docKind === docKind && template.isDefault && !template.archivedAt)
    .sort(
      (one, other) =>
        (other.updatedAt ?? '').localeCompare(one.updatedAt ?? '') || one.id.localeCompare(other.id),
    )[0]

/** The layout of one paper; null where it has the standard look. An issued invoice keeps the one it was made with. */
export function resolveLayoutTemplate({
  entity,
  pdfTemplates = [],
  docKind,
  enabled = false,
}: Wanted): LayoutTemplate | null {
  if (typeof docKind !== 'string') return null
  if (docKind === 'invoice' && isRecord(entity)) {
    const snapshot = getRenderedSnapshot(entity)
    if (snapshot) return snapshot
    // Nothing of an invoice's paper changes from the moment when it waits for its number.
    if (entity.finalizedAt || (entity.status ?? 'draft') !== 'draft') return null
  }
  const template = enabled ? defaultTemplateOf(pdfTemplates, docKind) : undefined
  const blocks = blocksIn(template)
  return template && blocks
    ? { id: template.id, blocks, ...(template.pageStyle && { pageStyle: template.pageStyle }) }
    : null
}
