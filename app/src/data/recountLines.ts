import { computeTotals, lineNet, type Priced, type PricedLine } from '@common/sales/totals'
import { mapList, withFields } from '@/shared/utils/shape'

interface PaperLine extends PricedLine {
  position?: number
  lineNet?: number
}

interface LinePaper extends Priced {
  lineItems?: PaperLine[]
  subtotal?: number
  taxAmount?: number
  total?: number
}

/** A paper with its lines in their places, and with what they come to. */
export function recountLines<Paper extends LinePaper>(paper: Paper): Paper {
  if (!paper.lineItems) return paper
  const lineItems = mapList(paper.lineItems, (line, index) =>
    withFields(line, { position: index + 1, ...(line.lineNet !== undefined && { lineNet: lineNet(line) }) }),
  )
  const { subtotal, taxAmount, total } = computeTotals({ ...paper, lineItems })
  return withFields<LinePaper>(paper, { lineItems, subtotal, taxAmount, total }) as Paper
}
