/*
 * Draws the cards of the briefing and sets them in rows. `buildSectionCard` and `buildPackageCard`
 * choose the measures and put title, rule and body together; both hand them to
 * `renderBriefingCard`, which makes a table of three rows: upper edge, content, lower edge.
 * `layoutCards` then places the finished blocks. A card's `span` counts in both steps: first for
 * its width, then for whether it stands alone.
 */
import type { Content, ContentTable, CustomTableLayout } from 'pdfmake/interfaces'
import { capitals, contentWidth } from '../paper'
import { ink, words } from './briefingHelpers'

export const pageWidth = contentWidth.portrait
export const cardGap = 10
const halfWidth = (pageWidth - cardGap) / 2

export const stripeWidth = 4
export const stripeGap = 10
/**
 * The stripe and its gap take 14 points from the page, and the cards of a camera are measured by
 * what is left.
 */
export const packageWidth = pageWidth - stripeWidth - stripeGap
export const packageHalf = (packageWidth - cardGap) / 2

const lineWidth = 0.6

interface RoundedCard {
  width: number
  radius: number
  padX: number
  padY: number
  content: Content[]
}

/** The upper or lower edge of a card; what stands between them may go over several pages. */
function cap(width: number, radius: number, height: number, padX: number, isTop: boolean): Content {
  // A stroke lies half on each side of its path, so the path keeps 0.3 away from the edge of the
  // picture; otherwise the outer half would be cut off.
  const near = lineWidth / 2
  const far = width - lineWidth / 2
  // The path stays open towards the content: SVG fills it all the same, but draws no line there.
  const edge = isTop
    ? `M${near} ${height}V${radius}Q${near} ${near} ${radius} ${near}H${far - radius}Q${far} ${near} ${far} ${radius}V${height}`
    : `M${near} 0V${height - radius}Q${near} ${height - near} ${radius} ${height - near}H${far - radius}Q${far} ${height - near} ${far} ${height - radius}V0`
  return {
    svg: `<svg xmlns="http://www.w3.org/2000/svg" width="${width}" height="${height}"><path d="${edge}" fill="${ink.fill}" stroke="${ink.border}" stroke-width="${lineWidth}"/></svg>`,
    width,
    height,
    margin: [-padX - lineWidth, 0, 0, 0],
  }
}

export function renderBriefingCard({ width, radius, padX, padY, content }: RoundedCard): ContentTable {
  // The cap has to hold its whole curve: radius 6 gives a height of 7, radius 5 gives 6.
  const height = Math.max(5, Math.round(radius * 1.2))
  const bare = [false, false, false, false]
  const layout: CustomTableLayout = {
    defaultBorder: false,
    // The table draws only the sides, as the caps bring the upper and lower line with them.
    hLineWidth: () => 0,
    vLineWidth: () => lineWidth,
    hLineColor: () => ink.border,
    vLineColor: () => ink.border,
    paddingLeft: () => padX,
    paddingRight: () => padX,
    // Rows 0 and 2 are the caps and must touch the content without a gap, so only the middle row
    // is padded.
    paddingTop: (row) => (row === 1 ? padY : 0),
    paddingBottom: (row) => (row === 1 ? padY : 0),
  }
  // `width` is that of the whole card, so the cell gets what both paddings and both lines leave:
  // with `padX` 10 that is 21.2 less.
  return {
    table: {
      widths: [width - 2 * padX - 2 * lineWidth],
      body: [
        [{ ...(cap(width, radius, height, padX, true) as object), border: bare }],
        [{ stack: content, fillColor: ink.fill, border: [true, false, true, false] }],
        [{ ...(cap(width, radius, height, padX, false) as object), border: bare }],
      ] as ContentTable['table']['body'],
    },
    layout,
    margin: [0, 0, 0, 0],
  }
}

interface CardInput {
  title: string
  accent?: string
  color: string
  /** 2 takes the whole width. */
  span?: 1 | 2
  body: readonly (Content | null | undefined | false)[]
}

export interface Card {
  span: 1 | 2
  block: Content
}

const rule = (width: number, line: number, color: string): Content => ({
  canvas: [{ type: 'line', x1: 0, y1: 0, x2: width, y2: 0, lineWidth: line, lineColor: color }],
  margin: [0, 4, 0, 6],
})

/**
 * Parts that are null, undefined or false vanish, so a caller can write a condition into the list.
 * A card that loses them all still prints its title and rule.
 */
const bodyOf = ({ body }: CardInput) => body.filter(Boolean) as Content[]

/** A card on the cover and among the logistics. */
export function buildSectionCard(input: CardInput): Card {
  const { title, accent, color, span = 1 } = input
  const padX = 10
  const width = span === 2 ? pageWidth : halfWidth
  const content: Content[] = [
    {
      columns: [
        words(title, 11, color, { bold: true, width: '*' }),
        words(accent ?? '', 9, ink.muted, { alignment: 'right', width: 'auto' }),
      ],
      columnGap: 8,
    },
    rule(width - 2 * padX - 2, 0.4, color),
    ...bodyOf(input),
  ]
  return { span, block: renderBriefingCard({ width, radius: 6, padX, padY: 3, content }) }
}

/** Within the block of a camera. */
export function buildPackageCard(input: CardInput): Card {
  const { title, accent, color, span = 1 } = input
  const padX = 8
  const width = span === 2 ? packageWidth : packageHalf
  const content: Content[] = [
    {
      columns: [
        words(title.toUpperCase(), 9, color, { ...capitals(9), bold: true, width: '*' }),
        ...(accent ? [words(accent, 8, ink.secondary, { alignment: 'right', width: 'auto' })] : []),
      ],
      columnGap: 6,
    },
    rule(width - 2 * padX - 2, 0.3, color),
    ...bodyOf(input),
  ]
  return { span, block: renderBriefingCard({ width, radius: 5, padX, padY: 1, content }) }
}

const plainLayout: CustomTableLayout = {
  hLineWidth: () => 0,
  vLineWidth: () => 0,
  paddingLeft: () => 0,
  paddingRight: () => 0,
  paddingTop: () => 0,
  paddingBottom: () => 0,
}

export const bareTable = (widths: (number | string)[], row: Content[], margin?: number[]): Content =>
  ({ table: { widths, body: [row] }, layout: plainLayout, ...(margin && { margin }) }) as Content

/** Two cards stand side by side; one that takes the whole width, or has no neighbour, stands alone. */
export function layoutCards(cards: readonly Card[], width: number): Content[] {
  // Must come to the width the narrow cards were built with, so `width` has to be `pageWidth` for
  // section cards and `packageWidth` for package cards.
  const half = (width - cardGap) / 2
  const rows: Content[] = []
  // The order is kept, even where that leaves a gap: spans 1, 1, 1, 2 give a pair, then one card
  // beside an empty half, then the wide one. A pair uses up two cards, hence the extra step of
  // `index`.
  for (let index = 0; index < cards.length; index++) {
    const card = cards[index] as Card
    const next = cards[index + 1]
    const margin = [0, 0, 0, cardGap]
    if (card.span === 2) rows.push(bareTable(['*'], [card.block], margin))
    else if (next?.span === 1) {
      rows.push(bareTable([half, cardGap, half], [card.block, '', next.block], margin))
      index += 1
    } else rows.push(bareTable([half, cardGap, half], [card.block, '', ''], margin))
  }
  return rows
}
