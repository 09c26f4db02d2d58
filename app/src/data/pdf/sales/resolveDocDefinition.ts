import type { TDocumentDefinitions } from 'pdfmake/interfaces'
import { type LayoutTemplate, lawfulBlocks } from '@/data/pdf-templates'
import type { Paper } from '../pdfDocument'
import { isBlockVisible } from './composer/blockRules'
import { composeDocumentDefinition } from './composer/composeDocumentDefinition'
import type { ComposerPayload } from './composerPayload'
import { salesDocument } from './salesDocument'

/** A paper in the layout that somebody designed; null without one, and then it has the standard look. */
export function resolveDocDefinition(
  payload: ComposerPayload,
  paper: Paper,
  template: LayoutTemplate | null | undefined,
): TDocumentDefinitions | null {
  if (!template?.blocks?.length) return null
  const shown = template.blocks.filter((block) => isBlockVisible(block, { payload }))
  return composeDocumentDefinition(lawfulBlocks(payload.kind, shown), payload, paper, template.pageStyle)
}

/** The whole paper, whichever look it has. */
export const salesDefinition = (
  payload: ComposerPayload,
  paper: Paper,
  template?: LayoutTemplate | null,
): TDocumentDefinitions => resolveDocDefinition(payload, paper, template) ?? salesDocument(payload, paper)
