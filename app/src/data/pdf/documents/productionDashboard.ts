/*
 * Prints the summary of a production as rows of facts and up to two tables. What appears depends
 * on the summary: budget figures need seesBudget, rental spend needs pricedProjects, and the
 * tables need rows. Amounts pass through one local formatter, and nothing is added up here, so the
 * paper shows the figures just as the summary holds them.
 */
import { type DashboardSummary, whatSpendCounts } from '@/data/analytics'
import { formatDateSpan } from '@/shared/utils/dates'
import { formatAmount } from '@/shared/utils/readAmount'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

export interface ProductionDashboardData {
  project: string
  client?: string
  currency: string
  /**
   * seesBudget governs the budget, spent and left figures along with the small note below them.
   * The other amounts have conditions of their own: rental spend goes by pricedProjects, the house
   * table by whether topHouses has entries.
   */
  summary: DashboardSummary
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    productionDashboard: ProductionDashboardData
  }
}

/** The figures of one production on a page. */
const productionDashboard: PdfDocument<ProductionDashboardData> = {
  build: ({ project, client, currency, summary }, paper) => {
    const { t, locale } = paper
    // Serves twice: as the kind of the paper and as its title when the project has no name.
    const kind = t('productionDashboard.pdfTitle', 'Production dashboard')
    // Only puts the currency behind the formatted number. Nothing is converted, so the amounts in
    // the summary must already be in that currency.
    const money = (amount: number) => `${formatAmount(amount, locale)} ${currency}`
    // Makes a string of the value, so a count of 0 reaches paperFacts as the text "0" and not as a
    // falsy number.
    const fact = (label: string, value: string | number) => ({ label, values: [String(value)] })
    // Optional blocks are spread from arrays, so one that is left out adds no element to the
    // content, neither heading nor gap. The note under the budget filters its sentences before
    // joining them: when leavesOut is false, only the first sentence is printed, with no stray
    // space or word behind it. Names go through pdfRuns, while amounts and date spans are passed
    // as plain strings.
    return paperDocument(paper, {
      kind,
      title: project || kind,
      subtitle: client,
      content: [
        ...(summary.seesBudget
          ? [
              ...paperFacts(
                paper,
                [
                  fact(t('productionDashboard.budget', 'Budget'), money(summary.totalBudget)),
                  fact(t('billing.spent', 'Spent'), money(summary.actualSpend)),
                  fact(t('billing.leftShort', 'Left'), money(summary.remaining)),
                ],
                14,
              ),
              {
                text: [
                  whatSpendCounts(t, summary.isOfOthers),
                  summary.leavesOut &&
                    t(
                      'billing.dashboard.without',
                      'Leaves out catering, vehicles, sub-rentals, insurance and other expenses.',
                    ),
                ]
                  .filter(Boolean)
                  .join(' '),
                color: paper.colors.muted,
                fontSize: 8,
                margin: [0, 0, 0, 10] as [number, number, number, number],
              },
            ]
          : []),
        ...paperFacts(
          paper,
          [
            fact(t('productionDashboard.shootDays', 'Shooting days'), summary.totalShootDays),
            fact(t('productionDashboard.crew', 'Crew'), summary.totalCrew),
            fact(t('productionDashboard.locations', 'Locations'), summary.locationsCount),
            ...(summary.pricedProjects
              ? [fact(t('productionDashboard.rentalSpend', 'Rental spend'), money(summary.totalSpend))]
              : []),
          ],
          14,
        ),
        ...(summary.topHouses.length
          ? [
              paperTable(
                paper,
                [
                  { title: t('analytics.houses', 'Top rental houses') },
                  { title: t('billing.spent', 'Spent'), width: 100, align: 'right' as const },
                ],
                summary.topHouses.map(({ name, spend }) => [{ text: pdfRuns(name) }, money(spend)]),
              ),
            ]
          : []),
        ...(summary.upcoming.length
          ? [
              paperTable(
                paper,
                [
                  { title: t('analytics.upcoming', 'Next 30 days') },
                  { title: t('billing.period.title', 'Rental period'), width: 140 },
                ],
                summary.upcoming.map(({ name, startDate, endDate }) => [
                  { text: pdfRuns(name) },
                  formatDateSpan(startDate, endDate),
                ]),
              ),
            ]
          : []),
      ],
    })
  },
}
export default productionDashboard
