import type { FleetValuation, InsuranceStatus } from '@/data/insurance'
import { estimatedText, insuranceStatusLabel } from '@/data/insurance/statusLabel'
import { formatCurrency } from '@/shared/utils/currency'
import { formatDate } from '@/shared/utils/dates'
import { formatPercent } from '@/shared/utils/quantity'
import { paperDocument, paperFacts, paperTable } from '../paper'
import type { PdfDocument } from '../pdfDocument'
import { pdfRuns } from '../pdfText'

/** One line of the insurer's list. Amounts are those of all its units, null where nobody knows them. */
export interface ValuedGear {
  units: number
  name: string
  /** Serial numbers, or what is in a set. */
  details: string
  purchasePrice: number | null
  /** "YYYY-MM-DD"; several where the units came one after the other. */
  purchaseDates: string[]
  insuranceValue: number | null
  replacementValue: number | null
  isEstimated: boolean
  status: InsuranceStatus
  policies: string[]
}

export interface GearValuationData {
  currency: string
  rows: ValuedGear[]
  valuation: FleetValuation
  totalEstimated: number
}

declare module '../pdfDocument' {
  interface PdfDocuments {
    gearValuation: GearValuationData
  }
}

/** What somebody's gear is worth, and what of it is insured. */
const gearValuation: PdfDocument<GearValuationData> = {
  build: ({ currency, rows, valuation, totalEstimated }, paper) => {
    const { t, locale, colors } = paper
    const money = (amount: number | null) =>
      amount === null ? '–' : formatCurrency(amount, currency, { locale })
    const title = t('insurance.pdf.valuation', 'Gear valuation')
    return paperDocument(paper, {
      kind: t('insurance.title', 'Insurance'),
      title,
      orientation: 'landscape',
      content: [
        ...paperFacts(
          paper,
          [
            {
              label: t('insurance.totalReplacement', 'Total replacement value'),
              values: [money(valuation.totalReplacement)],
              remark: estimatedText(totalEstimated, money, t),
            },
            { label: t('insurance.totalInsured', 'Insured'), values: [money(valuation.totalInsured)] },
            {
              label: t('insurance.coverage', 'Coverage'),
              values: [formatPercent(valuation.coveragePercent, locale)],
            },
            {
              label: t('insurance.uninsured', 'Uninsured'),
              values: [
                t('insurance.countOf', '{count} of {total}', {
                  count: valuation.uninsuredCount,
                  total: valuation.totalItems,
                }),
              ],
            },
          ],
          13,
        ),
        paperTable(
          paper,
          [
            { title: t('insurance.itemOrSet', 'Item or set') },
            { title: t('insurance.bought', 'Bought'), width: 52 },
            { title: t('insurance.paid', 'Paid'), width: 72, align: 'right' },
            { title: t('insurance.insuranceValue', 'Insurance value'), width: 82, align: 'right' },
            { title: t('insurance.replacementValue', 'Replacement value'), width: 92, align: 'right' },
            { title: t('insurance.state', 'Status'), width: 56 },
            { title: t('insurance.policy', 'Policy'), width: 150 },
          ],
          rows.map((row) => [
            {
              stack: [
                { text: [{ text: `${row.units}× `, bold: true }, ...pdfRuns(row.name)] },
                ...(row.details ? [{ text: pdfRuns(row.details), fontSize: 7.5, color: colors.muted }] : []),
              ],
            },
            row.purchaseDates.map((day) => formatDate(day)).join(', '),
            money(row.purchasePrice),
            money(row.insuranceValue),
            `${row.isEstimated ? '≈ ' : ''}${money(row.replacementValue)}`,
            insuranceStatusLabel(row.status, t),
            { stack: row.policies.map((policy) => ({ text: pdfRuns(policy), fontSize: 8 })) },
          ]),
          [['', '', '', '', money(valuation.totalReplacement), '', '']],
        ),
      ],
    })
  },
}
export default gearValuation
