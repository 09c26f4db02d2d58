/*
 * Lays out one camera package as pdfmake content that starts on a new page. The cards and the
 * connection diagram are built first, and the whole block is dropped when there are neither. What
 * remains stands beside a stripe in the camera's colour: the header and cards in one table, the
 * diagram in a second one that can't be split between pages.
 */
import type { Content } from 'pdfmake/interfaces'
import {
  bareTable,
  buildPackageCard,
  type Card,
  layoutCards,
  packageWidth,
  stripeGap,
  stripeWidth,
} from './briefingCards'
import type { BriefingContext, BriefingPackage } from './briefingData'
import { bookedText, eyebrow, ink, joined, letterBadge, words } from './briefingHelpers'
import { diagramLegend } from './diagram/diagramDrawing'
import { diagramSvg } from './diagram/diagramSvg'
import { diagramSize, packageCards } from './packageCards'

function buildDiagramCard({ t }: BriefingContext, { pkg, diagram, color }: BriefingPackage): Card | null {
  // Without a diagram nothing is drawn, and diagramSvg may itself return null; either way the card
  // is left out.
  const svg = diagram && diagramSvg(diagram, { title: '', legend: diagramLegend(t) }, pkg.diagramPositions)
  return svg
    ? buildPackageCard({
        title: t('briefing.package.diagram', 'Connection diagram'),
        color,
        span: 2,
        body: [{ svg, fit: diagramSize, alignment: 'center', margin: [0, 2, 0, 0] }],
      })
    : null
}

/** One camera, so that somebody who has never seen it can build it. Null for one of which nothing is known. */
export function buildCameraPackageBlock(context: BriefingContext, entry: BriefingPackage): Content | null {
  const { t, locale } = context
  const { pkg, letter, color } = entry
  // A builder with nothing to show returns null, which becomes an empty array here and disappears
  // when flattened.
  const cards = packageCards.flatMap((build) => build({ ...entry, t, locale }) ?? [])
  const diagram = buildDiagramCard(context, entry)
  if (!cards.length && !diagram) return null
  const period = bookedText({ startDate: pkg.startDate, endDate: pkg.endDate }, locale)
  const header: Content = {
    columns: [
      { width: 30, stack: [letterBadge(letter, color, 24)] },
      {
        width: '*',
        stack: [
          eyebrow(t('briefing.package.eyebrow', 'Camera package'), locale, { margin: [0, 1, 0, 0] }),
          words(pkg.camera || t('briefing.package.untitledPackage', 'Untitled package'), 14, color, {
            bold: true,
            margin: [0, 1, 0, 0],
          }),
        ],
      },
      words(joined([pkg.label, period], ' · '), 9, ink.secondary, {
        alignment: 'right',
        width: 'auto',
        margin: [0, 8, 0, 0],
      }),
    ],
    columnGap: 8,
    margin: [0, 0, 0, 8],
  }
  // The stripe is the filled first cell of a table, so it grows with the content in the third cell
  // and needs no height of its own.
  const striped = (content: Content[]) =>
    bareTable(
      [stripeWidth, stripeGap, packageWidth],
      [{ text: '', fillColor: color } as Content, '', { stack: content, margin: [0, 4, 0, 4] }],
    )
  return {
    stack: [
      striped([header, ...layoutCards(cards, packageWidth)]),
      // A title at the foot of a page and its drawing on the next would not be found together.
      ...(diagram ? [{ stack: [striped([diagram.block])], unbreakable: true }] : []),
    ],
    pageBreak: 'before',
  }
}
