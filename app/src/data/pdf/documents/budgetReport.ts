import { formatAmount } from '@/shared/utils/readAmount'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

interface ReportLine {
  label: string
  budget: number
  actual: number
}

export interface BudgetReportData {
  project: string
  client?: string
  /** Stands behind each large amount, such as "€". */
  currency: string
  sections: { title: string; items: ReportLine[] }[]
  totals: { budgetTotal: number; actualTotal: number; netResult: number }
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    budgetReport: BudgetReportData
  }
}

/** What was planned and spent, section by section. */
const budgetReport: PdfDocument<BudgetReportData> = {
  build: ({ project, client, currency, sections, totals }, paper) => {
    const { t, locale } = paper
    const kind = t('billing.reportTitle', 'Budget report')
    const format = (amount: number) => formatAmount(amount, locale)
    const cells = ({ label, budget, actual }: ReportLine) => [
      { text: pdfRuns(label) },
      format(budget),
      format(actual),
      format(budget - actual),
    ]
    const sumOf = (items: readonly ReportLine[]): ReportLine => ({
      label: t('billing.total', 'Total'),
      budget: items.reduce((sum, { budget }) => sum + budget, 0),
      actual: items.reduce((sum, { actual }) => sum + actual, 0),
    })
    const { budgetTotal, actualTotal, netResult } = totals
    const money = (amount: number) => `${format(amount)} ${currency}`
    return paperDocument(paper, {
      kind,
      title: project || kind,
      subtitle: client,
      content: [
        ...paperFacts(
          paper,
          [
            { label: t('billing.planned', 'Planned'), values: [money(budgetTotal)] },
            { label: t('billing.spent', 'Spent'), values: [money(actualTotal)] },
            { label: t('billing.leftShort', 'Left'), values: [money(netResult)] },
          ],
          14,
        ),
        ...sections
          .filter(({ items }) => items.length)
          .map(({ title, items }) =>
            paperTable(
              paper,
              [
                { title },
                { title: t('billing.planned', 'Planned'), width: 80, align: 'right' },
                { title: t('billing.spent', 'Spent'), width: 80, align: 'right' },
                { title: t('billing.leftShort', 'Left'), width: 80, align: 'right' },
              ],
              items.map(cells),
              items.length > 1 ? [cells(sumOf(items))] : [],
            ),
          ),
        { text: t('billing.netPaper', 'All amounts net.'), color: paper.colors.muted, fontSize: 8 },
      ],
    })
  },
}
export default budgetReport
