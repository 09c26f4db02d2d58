import { dayNumber, monthNumber, toMonth } from '@common/wallTime'
import { plannedUntil } from '@/data/analytics'
import { useTranslation } from '@/i18n'
import { useToday } from '@/shared/hooks/ui/useToday'
import { MonthBars } from '../MonthBars'
import { useMoney } from '../useMoney'
import { Widget } from '../Widget'

interface BudgetTrendProps {
  /** What was spent until the end of each month, by the books. */
  months: readonly { month: string; cost: number; labor: number }[]
  /** All that is spent by now, with what was only typed into the budget. */
  spent: number
  plans: Parameters<typeof plannedUntil>[0]
}

/** A gap below this share of the plan is not worth a word. */
const smallGap = 0.1

const lastDayOf = (month: string) => dayNumber(`${toMonth(monthNumber(month) + 1)}-01`) - 1

/** How spending grows, beside what was to be spent by then. */
export function BudgetTrend({ months, spent, plans }: BudgetTrendProps) {
  const { t } = useTranslation()
  const { currency, short } = useMoney()
  const today = useToday()
  const current = today.slice(0, 7)
  const title = t('dashboard.widgets.budgetTrend', 'Budget Trend')
  const parts = [t('productionDashboard.costs', 'Costs'), t('productionDashboard.labor', 'Labor')]
  // What was only typed into the budget has no day: it counts now, and earlier months can't be judged then.
  const now = months.find(({ month }) => month === current)
  const typed = Math.max(0, spent - (now ? now.cost + now.labor : spent))
  const bars = months.map(({ month, cost, labor }) => {
    const isAhead = month > current
    const plan = plannedUntil(plans, month === current ? dayNumber(today) : lastDayOf(month))
    const isNow = month === current
    const values = isAhead ? [] : [cost + (isNow ? typed : 0), labor]
    const gap = (isNow ? typed : 0) + cost + labor - plan
    const isKnown = isNow || (!isAhead && !typed)
    const isWide = isKnown && plan > 0 && Math.abs(gap) > plan * smallGap
    const amount = short(Math.abs(gap))
    return {
      month,
      values,
      plan,
      ...(isWide && {
        gap:
          gap > 0
            ? {
                words: t('productionDashboard.overPlan', '{amount} over plan', { amount }),
                figure: `+${amount}`,
              }
            : {
                words: t('productionDashboard.underPlan', '{amount} under plan', { amount }),
                figure: `−${amount}`,
              },
      }),
    }
  })
  return (
    <Widget
      title={title}
      detail={
        <>
          {bars.some(({ plan }) => plan) && (
            <span className="plan-key">{t('productionDashboard.plan', 'Plan')}</span>
          )}
          {t('billing.net', '{currency}, net', { currency })}
        </>
      }
    >
      {bars.some(({ values, plan }) => plan || values.some(Boolean)) ? (
        <MonthBars label={title} parts={parts} current={current} months={bars} />
      ) : (
        <p className="muted">
          {t(
            'productionDashboard.noExpenses',
            'Expenses that are linked to a project appear here month by month.',
          )}
        </p>
      )}
    </Widget>
  )
}
