import { type SpendLimits, spendLevelOf } from '@/data/analytics'
import { useTranslation } from '@/i18n'
import { Scale } from '@/shared/components'
import { useMoney } from '../useMoney'

interface BudgetFigureProps {
  budget: number
  spent: number
  limits: SpendLimits
}

const tints = { red: 'figure text-error', amber: 'figure text-warning', calm: 'figure' }

/** What is left of a budget. */
export function BudgetFigure({ budget, spent, limits }: BudgetFigureProps) {
  const { t } = useTranslation()
  const { format, currency } = useMoney()
  /** Nobody is over a budget that they don't have. */
  const isOver = spent > budget && budget > 0
  const unit = Math.max(budget, spent) >= 10_000 ? 1000 : 1
  return (
    <>
      <p className={tints[spendLevelOf({ budget, spent }, limits)]}>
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
          near={(budget / unit) * (Math.min(limits.amber, limits.red) / 100)}
          limit={(budget / unit) * (limits.red / 100)}
          max={Math.max(budget, spent) / unit}
          unit={unit > 1 ? 'k' : ''}
        />
      )}
    </>
  )
}
