/*
 * Prints what was spent on rentals as a row of facts, then a table of rental houses and one of
 * coming rentals. The figures arrive computed and only get formatted, in one currency. Income and
 * unpaid sums from sub-rentals join the facts when subRental is present, each followed by its text
 * from foreign if there is one.
 */
import type { AnalyticsFigures } from '@/data/analytics'
import { formatDate } from '@/shared/utils/dates'
import { formatAmount } from '@/shared/utils/readAmount'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

/**
 * Required takes the optional marks off AnalyticsFigures, so the caller must hand over each key. A
 * key can still hold a value that counts as empty, which is why build tests choice and subRental.
 */
export type RentalAnalyticsData = Required<AnalyticsFigures> & { currency: string }

declare module '../pdfDocument' {
  interface PdfDocuments {
    rentalAnalytics: RentalAnalyticsData
  }
}

/** What rented gear costs over all productions. */
const rentalAnalytics: PdfDocument<RentalAnalyticsData> = {
  build: ({ currency, choice, overview, topHouses, upcoming, subRental, foreign }, paper) => {
    const { t, locale } = paper
    const title = t('analytics.title', 'Rental Analytics')
    // An undefined amount falls back to 0 and is printed as such, not as a dash.
    const money = (amount = 0) => `${formatAmount(amount, locale)} ${currency}`
    // Adds ready-made text behind the amount. With EUR as the currency and "50 USD" as the extra
    // text, the value ends in "EUR · 50 USD"; without extra text the filter also spares the dot.
    const fact = (label: string, amount: number | undefined, more?: string) => ({
      label,
      values: [[money(amount), more].filter(Boolean).join(' · ')],
    })
    // Without a choice the subtitle key is missing altogether, not set to an empty value. Unlike
    // the sub-rental facts, both tables are passed on even when their lists are empty.
    return paperDocument(paper, {
      kind: title,
      title,
      ...(choice && { subtitle: choice }),
      content: [
        ...paperFacts(
          paper,
          [
            fact(t('productionDashboard.rentalSpend', 'Rental spend'), overview.totalSpend),
            fact(t('analytics.average', 'Per project'), overview.averageSpend),
            ...(subRental
              ? [
                  fact(
                    t('productionDashboard.income', 'Sub-rental income'),
                    subRental.totalIncome,
                    foreign.income,
                  ),
                  fact(
                    t('productionDashboard.outstanding', 'Sub-rentals unpaid'),
                    subRental.outstandingPayments,
                    foreign.open,
                  ),
                ]
              : []),
          ],
          13,
        ),
        paperTable(
          paper,
          [
            { title: t('analytics.houses', 'Top rental houses') },
            { title: t('billing.spent', 'Spent'), width: 100, align: 'right' },
          ],
          topHouses.map(({ name, spend }) => [{ text: pdfRuns(name) }, money(spend)]),
        ),
        paperTable(
          paper,
          [
            { title: t('analytics.upcoming', 'Next 30 days') },
            { title: t('billing.period.first', 'First day'), width: 90 },
            { title: t('billing.spent', 'Spent'), width: 100, align: 'right' },
          ],
          upcoming.map(({ name, startDate, spend }) => [
            { text: pdfRuns(name) },
            formatDate(startDate),
            money(spend),
          ]),
        ),
      ],
    })
  },
}
export default rentalAnalytics
