import type { SpendLimits } from '@/data/analytics'
import { useTranslation } from '@/i18n'
import { Scale } from '@/shared/components'
import { useMoney } from '../useMoney'

interface BudgetFigureProps {
  budget: number
  spent: number
  limits: SpendLimits
}

/** What is left of a budget. */
export function BudgetFigure({ budget, spent, limits }: BudgetFigureProps) {
  const { t } = useTranslation()
  const { format, currency } = useMoney()
  /** Nobody is over a budget that they don't have. */
  const isOver = spent > budget && budget > 0
  const unit = Math.max(budget, spent) >= 10_000 ? 1000 : 1
  return (
    <>
      <p className={isOver ? 'figure text-error' : 'figure'}>
        {format(Math.abs(budget - spent))}{' '}
        <small>
          {isOver
            ? t('productionDashboard.overspent', '{currency} over', { currency })
            : spent > budget
              ? t('productionDashboard.spent', '{currency} spent', { currency })
              : t('productionDashboard.left', '{currency} left', { currency })}
        </small>
      </p>
      {budget > 0 && (
        <Scale
          value={spent / unit}
          near={(budget / unit) * (limits.amber / 100)}
          limit={budget / unit}
          max={Math.max(budget, spent) / unit}
          unit={unit > 1 ? 'k' : ''}
        />
      )}
    </>
  )
}
