/*
 * Turns an arranged list of blocks and the payload of a paper into one pdfmake definition. Theme
 * and variables are worked out once and shared by all blocks through the context. Blocks that are
 * unknown or not meant for this customer drop out first; the others are rendered in their order,
 * each with a theme tinted by its own style. Footer and watermark take another path, since pdfmake
 * wants them beside the content and not in it.
 */
import type { Content, TDocumentDefinitions } from 'pdfmake/interfaces'
import {
  type BlockStyle,
  isKnownBlock,
  type LayoutBlock,
  type PageTheme,
  resolvePageTheme,
} from '@/data/pdf-templates'
import { paperPage } from '../../paper'
import type { Paper } from '../../pdfDocument'
import type { ComposerPayload } from '../composerPayload'
import { watermark } from '../watermark'
import { blockRenderers, type ComposeContext, renderFooter } from './blockRenderers'
import { applyBlockStyle, isBlockVisible } from './blockRules'
import { fillVariables, pickLocale, resolveVariables } from './resolveVariables'

/** What a block says of its own look goes for everything in it. */
function themeFor(theme: PageTheme, { fontSize, color }: BlockStyle = {}): PageTheme {
  // A size of 0 or one that isn't finite is not spread below, so the sizes of the page stay.
  const size = Number.isFinite(fontSize) ? Number(fontSize) : undefined
  return {
    ...theme,
    ...(size && { baseFontSize: size, titleSize: size, small: size, tiny: size, micro: size }),
    ...(color?.trim() && { accent: color, text: color, secondary: color, muted: color }),
  }
}

type Renderer = (block: LayoutBlock, context: ComposeContext) => Content | null

/** A paper as somebody arranged it: its blocks in their order. */
export function composeDocumentDefinition(
  blocks: readonly LayoutBlock[],
  payload: ComposerPayload,
  paper: Paper,
  pageStyle?: unknown,
): TDocumentDefinitions {
  const theme = resolvePageTheme(pageStyle, { brandingAccentColor: payload.branding?.accentColor })
  const context: ComposeContext = { payload, paper, theme, vars: resolveVariables(payload, paper) }
  const shown = blocks.filter((block) => isKnownBlock(block) && isBlockVisible(block, context))
  const content = shown.flatMap((block): Content[] => {
    // These two belong to the page, not to the flow of the content, and are picked out of the
    // shown blocks below.
    if (block.kind === 'footer' || block.kind === 'watermark') return []
    const render = blockRenderers[block.kind] as Renderer
    // Texts inside a node set their own size and colour, which a style on the outer node can't
    // override. So the block's look also goes in through the theme.
    const node = render(block, { ...context, theme: themeFor(theme, block.style) })
    if (!node) return []
    // The designer finds the block of what it shows by this; the generator doesn't look at it.
    return [applyBlockStyle({ ...(node as object), __blockId: block.id }, block.style) as unknown as Content]
  })
  // The first shown footer wins; a second one has no effect. The same holds for the watermark.
  const footerBlock = shown.find((block) => block.kind === 'footer')
  const footer = footerBlock && renderFooter(footerBlock, context)
  const markBlock = shown.find((block) => block.kind === 'watermark')
  // Trimmed after filling in: a mark that consists of one variable without a value becomes empty
  // and sets no background.
  const mark = markBlock && fillVariables(pickLocale(markBlock.text, paper.locale), context.vars).trim()
  const { docKind = '', invoiceNumber = '' } = payload.invoice ?? {}
  // The page of the paper comes first, so that the margins and the default style of the theme
  // replace any it brings.
  return {
    ...paperPage(paper, [docKind, invoiceNumber].filter(Boolean).join(' ')),
    pageMargins: theme.pageMargins,
    defaultStyle: { font: theme.font, fontSize: theme.baseFontSize, color: theme.text },
    content,
    ...(footer && { footer }),
    ...(mark && { background: watermark(mark, theme.muted) }),
  }
}
