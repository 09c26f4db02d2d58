/*
 * Assembles the briefing from a cover, one block per camera package and a logistics page, in that
 * order. `build` settles the accent colour first and puts it into a context with the texts, locale
 * and data; the section builders and the footer all read from that context. The footer is a
 * function that pdfmake calls for each page.
 */
import type { DynamicContent } from 'pdfmake/interfaces'
import { fillPlaceholders } from '@/i18n/lookup'
import { darkEnough } from '@/shared/utils/cameraColors'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { BRAND_NAVY } from '@/shared/utils/pdfColors'
import { pageWidth } from '../briefing/briefingCards'
import type { BriefingContext, BriefingData } from '../briefing/briefingData'
import { ink, joined, words } from '../briefing/briefingHelpers'
import { buildCameraPackageBlock } from '../briefing/cameraPackageBlock'
import { buildCoverSection } from '../briefing/coverSection'
import { buildLogisticsPage } from '../briefing/logisticsPage'
import { pageMargins, paperPage } from '../paper/paperPage'
import type { PdfDocument } from '../pdfDocument'

declare module '../pdfDocument' {
  interface PdfDocuments {
    briefing: BriefingData
  }
}

const buildBriefingFooter = (
  { t, locale, data: { project }, color }: BriefingContext,
  createdAt: string,
): DynamicContent => {
  const [side] = pageMargins.portrait
  // A project without a version drops out of the list here, so no separator is left hanging.
  const version = joined([project.name, project.version && `v${project.version}`].filter(Boolean), '  ·  ')
  // Looked up once with its placeholders still in it; the function below fills them, since page
  // numbers are known only after the layout.
  const pageText = t('briefing.page', 'Page {page} / {pages}')
  const day = formatPdfDate(createdAt, locale)
  return (page, pages) => {
    const pageAndDay = joined([fillPlaceholders(pageText, { page, pages }), day], '  ·  ')
    return {
      margin: [side, 16, side, 0],
      stack: [
        { canvas: [{ type: 'line', x1: 0, y1: 0, x2: pageWidth, y2: 0, lineWidth: 0.6, lineColor: color }] },
        {
          columns: [
            words(version, 8, ink.muted, { width: '*' }),
            words(pageAndDay, 8, ink.muted, { alignment: 'right', width: '*' }),
          ],
          margin: [0, 6, 0, 0],
        },
      ],
    }
  }
}

/** The briefing, from which anybody can build each camera, and knows whom to ring. */
const briefing: PdfDocument<BriefingData> = {
  build: (data, paper) => {
    const { t, locale, createdAt } = paper
    const { project, accentColor = '' } = data
    // The default of '' keeps `toLowerCase` from failing where no accent is set. If `darkEnough`
    // gives no colour, the navy takes its place.
    const color = darkEnough(accentColor.toLowerCase()) ?? BRAND_NAVY
    const context = { t, locale, data, color }
    // A package whose block comes back as null or undefined adds nothing to the content.
    const packages = data.packages.flatMap((entry) => buildCameraPackageBlock(context, entry) ?? [])
    // The shared page is spread first, so the content and footer given here win over its own.
    return {
      ...paperPage(paper, `${project.name} – ${t('briefing.title', 'Briefing')}`),
      content: [...buildCoverSection(context), ...packages, ...buildLogisticsPage(context)],
      footer: buildBriefingFooter(context, createdAt),
    }
  },
}
export default briefing
