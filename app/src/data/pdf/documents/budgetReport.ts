/*
 * Prints a budget as headline sums, an optional ring chart and tables, with `parts` deciding what
 * appears. Items are summed per section once, and those sums feed both the chart and the short
 * table that stands in when single lines are not wanted. The headline sums are printed from
 * `totals` as given, while the total rows of the tables are added up from the items. Whatever was
 * spent or is left stays off the paper unless 'spent' is among the parts.
 */
import type { Content } from 'pdfmake/interfaces'
import { formatPercent } from '@/shared/utils/quantity'
import { formatAmount } from '@/shared/utils/readAmount'
import { type PaperColumn, paperDocument, paperFacts, paperTable } from '../paper'
import { drawRing, ringColors } from '../paper/ring'
import type { Paper, PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

/**
 * Serves for a single item and also for the sum of a whole section.
 */
interface ReportLine {
  label: string
  budget: number
  actual: number
}

/** "spent" stands beside what was planned, in all tables. */
export type BudgetReportPart = 'lines' | 'totals' | 'spent' | 'chart'

/** What is printed unless somebody chooses. */
export const usualReportParts: readonly BudgetReportPart[] = ['lines', 'totals', 'spent']

export interface BudgetReportData {
  project: string
  client?: string
  /** Stands behind each large amount, such as "€". */
  currency: string
  sections: { title: string; items: ReportLine[] }[]
  totals: { budgetTotal: number; actualTotal: number; netResult: number }
  parts?: readonly BudgetReportPart[]
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    budgetReport: BudgetReportData
  }
}

/** How the plan is divided, as a ring with its legend. Nothing where nothing is planned. */
function chartOf(sections: readonly ReportLine[], { locale, colors }: Paper): Content[] {
  // Ring and legend are both built from this list, so their order agrees. With nothing above zero
  // `whole` is 0, and returning early avoids a division by it.
  const shown = sections.filter(({ budget }) => budget > 0)
  const whole = shown.reduce((sum, { budget }) => sum + budget, 0)
  if (!whole) return []
  // Each share is rounded by itself: 750 of 1000 gives 75%, but three equal sections show 33% each
  // and add up to 99%. Colours start again once the list of them is used up.
  const legend = shown.map(
    ({ label, budget }, index): Content => ({
      columns: [
        { width: 8, text: '■', color: ringColors[index % ringColors.length] },
        { width: '*', text: pdfRuns(label) },
        { width: 'auto', text: formatPercent(Math.round((budget / whole) * 100), locale) },
      ],
      columnGap: 6,
      margin: [0, 0, 0, 3],
      color: colors.text,
    }),
  )
  return [
    {
      unbreakable: true,
      columns: [
        { width: 110, svg: drawRing(shown.map(({ budget }) => budget)) },
        { width: 220, stack: legend },
      ],
      columnGap: 24,
      margin: [0, 4, 0, 14],
    },
  ]
}

/** What was planned and spent, section by section. */
const budgetReport: PdfDocument<BudgetReportData> = {
  // The default applies when `parts` is missing. An empty list is a choice too: it leaves the
  // planned sum and the closing note.
  build: ({ project, client, currency, sections, totals, parts = usualReportParts }, paper) => {
    const { t, locale } = paper
    const kind = t('billing.reportTitle', 'Budget report')
    const hasSpent = parts.includes('spent')
    const hasTotals = parts.includes('totals')
    const format = (amount: number) => formatAmount(amount, locale)
    // Gives two cells, or four with 'spent', and has to stay in step with `columns`. What is left
    // is budget minus actual, so 700 and 431 give 269, and overspending gives a negative amount.
    const cells = ({ label, budget, actual }: ReportLine) => [
      { text: pdfRuns(label) },
      format(budget),
      ...(hasSpent ? [format(actual), format(budget - actual)] : []),
    ]
    // Used in two ways: with the default label for the closing row of a table, and with a
    // section's title to shrink that section to one line.
    const sumOf = (items: readonly ReportLine[], label = t('billing.total', 'Total')): ReportLine => ({
      label,
      budget: items.reduce((sum, { budget }) => sum + budget, 0),
      actual: items.reduce((sum, { actual }) => sum + actual, 0),
    })
    const amount = (title: string): PaperColumn => ({ title, width: 80, align: 'right' })
    const columns = (title: string): PaperColumn[] => [
      { title },
      amount(t('billing.planned', 'Planned')),
      ...(hasSpent ? [amount(t('billing.spent', 'Spent')), amount(t('billing.leftShort', 'Left'))] : []),
    ]
    // A table of one row gets no total, which would repeat that row.
    const table = (title: string, rows: readonly ReportLine[]) =>
      paperTable(
        paper,
        columns(title),
        rows.map(cells),
        hasTotals && rows.length > 1 ? [cells(sumOf(rows))] : [],
      )
    const { budgetTotal, actualTotal, netResult } = totals
    const money = (value: number) => `${format(value)} ${currency}`
    const filled = sections.filter(({ items }) => items.length)
    // Items of 700 and 50 become one line of 750 here. The chart takes these lines, and so does
    // the single table that is printed when 'totals' is chosen without 'lines'.
    const summed = filled.map(({ title, items }) => sumOf(items, title))
    return paperDocument(paper, {
      kind,
      title: project || kind,
      subtitle: client,
      content: [
        ...paperFacts(
          paper,
          [
            { label: t('billing.planned', 'Planned'), values: [money(budgetTotal)] },
            ...(hasSpent
              ? [
                  { label: t('billing.spent', 'Spent'), values: [money(actualTotal)] },
                  { label: t('billing.leftShort', 'Left'), values: [money(netResult)] },
                ]
              : []),
          ],
          14,
        ),
        ...(parts.includes('chart') ? chartOf(summed, paper) : []),
        ...(parts.includes('lines') ? filled.map(({ title, items }) => table(title, items)) : []),
        ...(hasTotals && !parts.includes('lines') && summed.length
          ? [table(t('project.budget.title', 'Budget'), summed)]
          : []),
        {
          text: [
            t('billing.netPaper', 'All amounts net.'),
            ...(hasSpent ? [t('billing.countsEntered', 'This counts what was entered as spent.')] : []),
          ].join(' '),
          color: paper.colors.muted,
          fontSize: 8,
        },
      ],
    })
  },
}
export default budgetReport
