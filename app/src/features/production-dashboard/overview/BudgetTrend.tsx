import { useTranslation } from '@/i18n'
import { useToday } from '@/shared/hooks/ui/useToday'
import { MonthBars } from '../MonthBars'
import { useMoney } from '../useMoney'
import type { ProjectFigures } from '../useProjectFigures'
import { Widget } from '../Widget'

/** What the books say of the last months. */
export function BudgetTrend({ months }: { months: ProjectFigures['spend']['monthlyActuals'] }) {
  const { t } = useTranslation()
  const { currency } = useMoney()
  const title = t('dashboard.widgets.budgetTrend', 'Budget Trend')
  const parts = [t('productionDashboard.costs', 'Costs'), t('productionDashboard.labor', 'Labor')]
  const current = useToday().slice(0, 7)
  return (
    <Widget title={title} detail={t('billing.net', '{currency}, net', { currency })}>
      {months.some(({ cost, labor }) => cost || labor) ? (
        <MonthBars
          label={title}
          parts={parts}
          current={current}
          months={months.map(({ month, cost, labor }) => ({ month, values: [cost, labor] }))}
        />
      ) : (
        <p className="muted">
          {t(
            'productionDashboard.noExpenses',
            'Expenses that are linked to this project appear here month by month.',
          )}
        </p>
      )}
    </Widget>
  )
}
