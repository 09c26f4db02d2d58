/*
 * Renders a finished statement as four headline figures above a table of cost groups. The sums
 * arrive ready in the statement; what is worked out here is the share of income for each group and
 * for the total. One locale-bound formatter serves tiles, rows and footer, so the same amount
 * reads the same everywhere. A dash takes the place of a percentage that has no basis.
 */
import type { buildBwaStatement } from '@/data/accounting/overview'
import { useTranslation } from '@/i18n'
import { Slate, SlateCell, Table } from '@/shared/components'
import { formatPercent } from '@/shared/utils/quantity'
import { formatSum } from '@/shared/utils/readAmount'

/** The BWA: what came in, what it cost by category, and what is left. */
export function BwaTable({ statement }: { statement: ReturnType<typeof buildBwaStatement> }) {
  const { t, locale } = useTranslation()
  const { revenue, costGroups, totalCost, operatingResult, marginPct } = statement
  const money = (amount: number) => formatSum(amount, locale)
  // Shares are of income, not of total cost, so the footer can go above 100: costs of 150 on
  // revenue of 120 give 125. Zero or negative revenue is no usable base, and the check also avoids
  // dividing by zero.
  const share = (amount: number) => (revenue > 0 ? formatPercent(Math.round((amount / revenue) * 100)) : '—')
  return (
    <div className="ui-card">
      <Slate>
        <SlateCell caption={t('accountingHub.received', 'Income received')} unit="€">
          {money(revenue)}
        </SlateCell>
        <SlateCell caption={t('accountingHub.costs', 'Costs')} unit="€">
          {money(totalCost)}
        </SlateCell>
        <SlateCell caption={t('accountingHub.result', 'Operating result')} unit="€">
          {money(operatingResult)}
        </SlateCell>
        <SlateCell caption={t('accountingHub.marginShort', 'Margin')}>
          {marginPct === null ? '—' : formatPercent(Math.round(marginPct))}
        </SlateCell>
      </Slate>
      <Table
        label="BWA"
        rows={costGroups}
        columns={[
          { id: 'label', label: t('accountingHub.category', 'Category'), render: ({ label }) => label },
          {
            id: 'amount',
            label: '€',
            isNumber: true,
            render: ({ amount }) => money(amount),
          },
          {
            id: 'share',
            label: t('accountingHub.share', 'Of income'),
            isNumber: true,
            render: ({ amount }) => share(amount),
          },
        ]}
        footer={[t('accountingHub.total', 'Total'), money(totalCost), share(totalCost)]}
      />
    </div>
  )
}
