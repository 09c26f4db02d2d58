/*
 * Shows what the gear of a project is worth and how it is covered: figures for the whole project
 * first, then a table for each insurance source. Sums, coverage and reasons for a gap arrive
 * worked out, and the code only labels and formats them. One money formatter serves the facts, the
 * remark on estimates and the tables, so they share currency and locale.
 */
import type { Content } from 'pdfmake/interfaces'
import type { InsuranceSource, InsuranceStatus, LapseReason } from '@/data/insurance'
import { estimatedText, insuranceStatusLabel, lapseLabel, sourceLabel } from '@/data/insurance/statusLabel'
import { formatCurrency } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'
import { formatPercent, formatQuantity } from '@/shared/utils/quantity'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface ProjectInsuranceData {
  project: string
  /** The day on which it is covered or not ("YYYY-MM-DD"); "" for the one on which the paper is made. */
  day: string
  currency: string
  sources: {
    source: InsuranceSource
    totalValue: number
    totalInsured: number
    items: {
      units: number
      name: string
      /**
       * Null prints as a dash, while 0 is formatted as an amount.
       */
      value: number | null
      /**
       * Puts "≈" before the value of that row. The remark beside the project's total comes from
       * totalEstimated and not from these flags.
       */
      isEstimated?: boolean | undefined
      status: InsuranceStatus | 'rental'
      /**
       * When set, its label takes the place of the status, so the row tells why cover is lacking
       * and not the general state.
       */
      gap?: LapseReason
    }[]
  }[]
  totalValue: number
  totalEstimated: number
  totalInsured: number
  /**
   * Goes to formatPercent as it stands. It isn't recomputed from totalInsured and totalValue, so
   * whoever changes one of the three has to change the others.
   */
  coveragePercent: number
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    projectInsurance: ProjectInsuranceData
  }
}

/** What of a project's gear is insured, and what isn't. */
const projectInsurance: PdfDocument<ProjectInsuranceData> = {
  // The rest pattern gathers the project's figures under totals. That keeps its totalValue apart
  // from the one each source brings, which is used for the last row of that source's table. An
  // empty day gives the first fact no values.
  build: ({ project, day, currency, sources, ...totals }, paper) => {
    const { t, locale } = paper
    const money = (amount: number | null) =>
      amount === null ? '–' : formatCurrency(amount, currency, { locale })
    // The closing row of a table has a cell for each of the three columns; the first two are blank
    // so that the sum stands below the replacement values.
    return paperDocument(paper, {
      kind: t('insurance.title', 'Insurance'),
      title: project || t('project.untitled', 'Untitled project'),
      content: [
        ...paperFacts(
          paper,
          [
            { label: t('insurance.day', 'Cover on'), values: day ? [formatDate(day)] : [] },
            {
              label: t('insurance.totalReplacement', 'Total replacement value'),
              values: [money(totals.totalValue)],
              remark: estimatedText(totals.totalEstimated, money, t),
            },
            { label: t('insurance.totalInsured', 'Insured'), values: [money(totals.totalInsured)] },
            {
              label: t('insurance.coverage', 'Coverage'),
              values: [formatPercent(totals.coveragePercent, locale)],
            },
          ],
          13,
        ),
        ...sources.map(
          ({ source, items, totalValue }): Content =>
            paperTable(
              paper,
              [
                { title: sourceLabel(source, t) },
                { title: t('insurance.state', 'Status'), width: 150 },
                { title: t('insurance.replacementValue', 'Replacement value'), width: 110, align: 'right' },
              ],
              items.map(({ units, name, value, isEstimated, status, gap }) => [
                { text: [{ text: `${formatQuantity(units, locale)}× `, bold: true }, ...pdfRuns(name)] },
                gap ? lapseLabel(gap, t) : insuranceStatusLabel(status, t),
                `${isEstimated ? '≈ ' : ''}${money(value)}`,
              ]),
              [['', '', money(totalValue)]],
            ),
        ),
      ],
    })
  },
}
export default projectInsurance
