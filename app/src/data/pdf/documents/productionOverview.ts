/*
 * Puts the dates, crew, locations and gear sections of a production on one paper. Periods are
 * turned into date spans and shown as facts, and the three lists become tables through one local
 * helper. An empty list drops its whole table, heading included, whereas the facts are handed over
 * even when a phase has no dates.
 */
import { formatDateSpan } from '@/shared/utils/dates'
import type { SchedulePeriod } from '@/types'
import { type PaperColumn, paperDocument, paperFacts, paperTable } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface ProductionOverviewData {
  project: string
  client?: string
  /**
   * Printed as given and not counted from the shooting periods, so the caller has to keep the two
   * in step.
   */
  shootDays: number
  /**
   * A phase can have several periods; each one becomes a value of its own under the label of that
   * phase.
   */
  periods: Record<'prep' | 'shooting' | 'return', readonly SchedulePeriod[]>
  crew: { name: string; role: string; phone: string }[]
  locations: { name: string; address: string }[]
  /** The sections of the gear list. */
  gear: { name: string; count: number }[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    productionOverview: ProductionOverviewData
  }
}

/** When, where and with whom, without a word about money. */
const productionOverview: PdfDocument<ProductionOverviewData> = {
  build: ({ project, client, shootDays, periods, crew, locations, gear }, paper) => {
    const { t } = paper
    const kind = t('productionDashboard.overviewPdf', 'Production overview')
    // A period without an end is treated as a single day by using its start for both sides. Spans
    // that come out empty are dropped, so a phase without usable dates yields an empty list.
    const spans = (list: readonly SchedulePeriod[]) =>
      list.map(({ start, end }) => formatDateSpan(start, end || start)).filter(Boolean)
    // Returns an array with one table or none, ready to be spread into the content. Each row needs
    // as many cells as there are columns, in the same order. Cells must be strings because they
    // all go through pdfRuns, which is why the gear count is converted before it is passed in.
    const table = (columns: PaperColumn[], rows: readonly (readonly string[])[]) =>
      rows.length
        ? [
            paperTable(
              paper,
              columns,
              rows.map((row) => row.map((text) => ({ text: pdfRuns(text) }))),
            ),
          ]
        : []
    return paperDocument(paper, {
      kind,
      title: project || kind,
      subtitle: client,
      content: [
        ...paperFacts(paper, [
          { label: t('calendar.types.prep', 'Prep'), values: spans(periods.prep) },
          { label: t('calendar.types.shooting', 'Shooting'), values: spans(periods.shooting) },
          { label: t('calendar.types.return', 'Return'), values: spans(periods.return) },
          { label: t('productionDashboard.shootDays', 'Shooting days'), values: [String(shootDays)] },
        ]),
        ...table(
          [
            { title: t('productionDashboard.crew', 'Crew') },
            { title: t('project.crew.role', 'Role') },
            { title: t('project.crew.phone', 'Phone'), width: 120 },
          ],
          crew.map(({ name, role, phone }) => [name, role, phone]),
        ),
        ...table(
          [{ title: t('productionDashboard.locations', 'Locations') }, { title: '' }],
          locations.map(({ name, address }) => [name, address]),
        ),
        ...table(
          [{ title: t('productionDashboard.gear', 'Gear') }, { title: '', width: 60, align: 'right' }],
          gear.map(({ name, count }) => [name, String(count)]),
        ),
      ],
    })
  },
}
export default productionOverview
