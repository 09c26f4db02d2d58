import { useTranslation } from '@/i18n'
import { Table } from '@/shared/components'
import { useMoney } from '../useMoney'
import { Widget } from '../Widget'
import type { RentalFigures } from './useRentalFigures'

type Month = RentalFigures['months'][number]

/** What was spent and earned, month by month. */
export function MonthTable({ figures }: { figures: RentalFigures }) {
  const { t, locale } = useTranslation()
  const { format } = useMoney()
  const { months, isHidden, isOfAll } = figures
  const nameOfMonth = (month: string) =>
    new Date(Number(month.slice(0, 4)), Number(month.slice(5)) - 1, 1).toLocaleDateString(locale, {
      month: 'short',
      year: 'numeric',
    })
  const sum = (id: 'spend' | 'income' | 'net', label: string) => ({
    id,
    label,
    isNumber: true,
    render: (month: Month) => (id === 'net' ? <b>{format(month[id])}</b> : format(month[id])),
  })
  return (
    <Widget title={t('analytics.byMonth', 'By month')}>
      <Table
        label={t('analytics.byMonth', 'By month')}
        rows={months.map((month) => ({ ...month, id: month.month }))}
        columns={[
          {
            id: 'month',
            label: t('analytics.month', 'Month'),
            render: ({ month }) => nameOfMonth(month),
          },
          ...(isHidden ? [] : [sum('spend', t('analytics.spend', 'Spent'))]),
          ...(isOfAll ? [sum('income', t('analytics.income', 'Earned'))] : []),
          ...(isOfAll && !isHidden ? [sum('net', t('analytics.difference', 'Difference'))] : []),
        ]}
      />
    </Widget>
  )
}
