/*
 * Decides whether a block of a layout appears on a paper, and lays the block's own style over the
 * pdfmake node made from it. The two steps share no state: the first reads the payload and changes
 * nothing, the second writes into the node it is given. The composer filters by the first, renders
 * what is left, and then styles each result.
 */
import type { BlockStyle, LayoutBlock } from '@/data/pdf-templates'
import { isNumber, isRecord } from '@/shared/utils/plain'
import type { ComposerPayload } from '../composerPayload'

/** Whether a block concerns this customer and this paper. */
export function isBlockVisible(
  { visibility }: Pick<LayoutBlock, 'visibility'>,
  { payload }: { payload: ComposerPayload },
): boolean {
  if (!visibility) return true
  const { customerType, countryCode, minLineCount = 0 } = visibility
  const { customerSnapshot, customer, lineItems } = payload
  if (customerType && (customerSnapshot ?? customer)?.customerType !== customerType) return false
  // An empty country code in the snapshot counts as none, so the customer's own record is asked
  // next.
  const country = customerSnapshot?.countryCode || customer?.countryCode
  // An empty list asks for nothing. With a list, a customer whose country is unknown doesn't see
  // the block.
  if (countryCode?.length && !(country && countryCode.includes(country))) return false
  return !(minLineCount > 0) || (lineItems?.length ?? 0) >= minLineCount
}

const fourMargins = (margin: unknown): number[] =>
  [0, 1, 2, 3].map((place) => {
    const value = Array.isArray(margin) ? margin[place] : 0
    return isNumber(value) ? Number(value) : 0
  })

/** Changes the node in place. What makes no sense is left out. */
export function applyBlockStyle<T extends object | null | undefined>(
  node: T,
  style: BlockStyle | undefined,
): T {
  if (!node || !isRecord(style)) return node
  const styled = node as Record<string, unknown>
  const { fontSize, color, alignment, marginTop, marginBottom } = style
  if (isNumber(fontSize)) styled.fontSize = fontSize
  if (typeof color === 'string' && color.trim()) styled.color = color
  if (['left', 'center', 'right'].includes(alignment as string)) styled.alignment = alignment
  if (!isNumber(marginTop) && !isNumber(marginBottom)) return node
  // A side the style doesn't name keeps its value: [0, 4, 0, 8] with a marginTop of 20 becomes [0,
  // 20, 0, 8].
  const [left = 0, top = 0, right = 0, bottom = 0] = fourMargins(styled.margin)
  styled.margin = [
    left,
    isNumber(marginTop) ? marginTop : top,
    right,
    isNumber(marginBottom) ? marginBottom : bottom,
  ]
  return node
}
