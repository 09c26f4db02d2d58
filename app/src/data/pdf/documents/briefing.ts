import { fillPlaceholders } from '@/i18n/lookup'
import { darkEnough } from '@/shared/utils/cameraColors'
import { formatPdfDate } from '@/shared/utils/paperDates'
import { BRAND_NAVY } from '@/shared/utils/pdfColors'
import { pageWidth } from '../briefing/briefingCards'
import type { BriefingData } from '../briefing/briefingData'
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

/** The briefing, from which anybody can build each camera, and knows whom to ring. */
const briefing: PdfDocument<BriefingData> = {
  build: (data, paper) => {
    const { t, locale, createdAt } = paper
    const { project, accentColor = '' } = data
    const color = darkEnough(accentColor.toLowerCase()) ?? BRAND_NAVY
    const context = { t, locale, data, color }
    const packages = data.packages.flatMap((entry) => buildCameraPackageBlock(context, entry) ?? [])
    const [side] = pageMargins.portrait
    const pageText = t('briefing.page', 'Page {page} / {pages}')
    return {
      ...paperPage(paper, `${project.name} – ${t('briefing.title', 'Briefing')}`),
      content: [...buildCoverSection(context), ...packages, ...buildLogisticsPage(context)],
      footer: (page, pages) => ({
        margin: [side, 16, side, 0],
        stack: [
          {
            canvas: [{ type: 'line', x1: 0, y1: 0, x2: pageWidth, y2: 0, lineWidth: 0.6, lineColor: color }],
          },
          {
            columns: [
              words(
                joined([project.name, project.version && `v${project.version}`].filter(Boolean), '  ·  '),
                8,
                ink.muted,
                {
                  width: '*',
                },
              ),
              words(
                joined(
                  [fillPlaceholders(pageText, { page, pages }), formatPdfDate(createdAt, locale)],
                  '  ·  ',
                ),
                8,
                ink.muted,
                {
                  alignment: 'right',
                  width: '*',
                },
              ),
            ],
            margin: [0, 6, 0, 0],
          },
        ],
      }),
    }
  },
}
export default briefing
