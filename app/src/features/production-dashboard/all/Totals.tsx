import { roundMoney } from '@common/money'
import { dayNumber } from '@common/wallTime'
import { getProjectAccess } from '@/core/collab'
import type { SpendLimits } from '@/data/analytics'
import { computeBudgetPlanTotal } from '@/data/budget'
import { summaryOf } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { useToday } from '@/shared/hooks/ui/useToday'
import type { LateInvoice } from '../lateBills'
import { BudgetFigure } from '../overview/BudgetFigure'
import { useMoney } from '../useMoney'
import type { Production } from '../useProductions'
import { useOverdueRentals } from './useAttentionOfAll'
import '../overview/KpiCards.css'

interface TotalsProps {
  productions: readonly Production[]
  /** Unpaid ones that belong to none of these. */
  otherBills: readonly LateInvoice[]
  /** Those whose budgets are added up. */
  counted: readonly Production[]
  /** Those that have none, while others have. */
  besides: readonly Production[]
  limits: SpendLimits
}

const lookAhead = 14

/** The figures of all productions together. */
export function Totals({ productions, otherBills, counted, besides, limits }: TotalsProps) {
  const { t, tPlural } = useTranslation()
  const { money } = useMoney()
  const today = dayNumber(useToday())
  const overdue = useOverdueRentals().length
  const sumOf = (figure: (one: Production) => number) => counted.reduce((sum, one) => sum + figure(one), 0)
  const budget = sumOf((one) => one.budget)
  const spent = sumOf((one) => one.spent)
  const spentBesides = besides.reduce((sum, one) => sum + one.spent, 0)
  const priced = [...counted, ...besides]
  const leavesOut = priced.some((one) => roundMoney(computeBudgetPlanTotal(one.project)) > one.budget)
  const isOfOthers = priced.some(({ project }) => !getProjectAccess(project.id).isOwner)
  const countIn = (stage: Production['stage']) => productions.filter((one) => one.stage === stage).length
  const shooting = countIn('shooting')
  const preparing = countIn('prep')
  const days = productions.flatMap(({ project }) =>
    summaryOf(project).shootingDays.filter((day) => {
      const ahead = dayNumber(day) - today
      return ahead >= 0 && ahead < lookAhead
    }),
  ).length
  const late = [...productions.flatMap((one) => one.late), ...otherBills]
  const lateOf = (kind: (typeof late)[number]['kind']) => late.filter((one) => one.kind === kind).length
  const isRunning = counted.some(({ stage }) => stage !== 'planned')
  const words = [
    [
      lateOf('gear') + overdue,
      (count: number) => tPlural('dashboard.items', count, { one: '{count} item', other: '{count} items' }),
    ],
    [
      lateOf('invoice'),
      (count: number) =>
        tPlural('productionDashboard.invoices', count, { one: '{count} invoice', other: '{count} invoices' }),
    ],
    [
      lateOf('task'),
      (count: number) =>
        tPlural('productionDashboard.tasks', count, { one: '{count} task', other: '{count} tasks' }),
    ],
  ] as const
  return (
    <div className="kpi-cards totals">
      {counted.length > 0 && (
        <section className="ui-card wide">
          <span className="caps line">
            <span className="grow">{t('productionDashboard.budgets', 'Budgets together')}</span>
            <span>
              {isRunning
                ? tPlural('productionDashboard.runningCount', counted.length, {
                    one: '{count} running production',
                    other: '{count} running productions',
                  })
                : tPlural('productionDashboard.plannedCount', counted.length, {
                    one: '{count} planned production',
                    other: '{count} planned productions',
                  })}
            </span>
          </span>
          <BudgetFigure budget={budget} spent={spent} limits={limits} />
          <p className="secondary">
            {budget > 0
              ? t('productionDashboard.used', '{spent} of {planned} spent, {percent}%.', {
                  spent: money(spent),
                  planned: money(budget),
                  percent: Math.floor((spent / budget) * 100),
                })
              : t('billing.nothingPlanned', 'Nothing is planned yet.')}
            {spentBesides > 0 &&
              ` ${t('productionDashboard.besides', 'Productions without a budget cost another {amount}.', {
                amount: money(spentBesides),
              })}`}
            {isOfOthers &&
              ` ${t('productionDashboard.withoutBooks', 'What others have booked for projects that they share with you is missing here.')}`}
            {leavesOut &&
              ` ${t('billing.dashboard.without', 'Leaves out catering, vehicles, sub-rentals, insurance and other expenses.')}`}
          </p>
        </section>
      )}
      <section className="ui-card trio">
        <div>
          <span className="caps">{t('productionDashboard.running', 'Running')}</span>
          <p className="figure">{shooting + preparing}</p>
          <p className="secondary">
            {t('productionDashboard.runningParts', '{shooting} shooting, {preparing} in preparation', {
              shooting,
              preparing,
            })}
          </p>
        </div>
        <div>
          <span className="caps">{t('productionDashboard.shootDays', 'Shooting days')}</span>
          <p className="figure">{days}</p>
          <p className="secondary">{t('productionDashboard.nextDays', 'in the next 14 days')}</p>
        </div>
        <div>
          <span className="caps">{t('productionDashboard.late', 'Late')}</span>
          <p className={late.length + overdue ? 'figure text-warning' : 'figure'}>{late.length + overdue}</p>
          <p className="secondary">
            {words.flatMap(([count, word]) => (count ? word(count) : [])).join(', ') ||
              t('productionDashboard.nothingLate', 'All is in time')}
          </p>
        </div>
      </section>
    </div>
  )
}
