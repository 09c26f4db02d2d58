import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { setBudget } from '../budgetEdits'
import type { Budget } from '../useBudget'

/** What is planned on top of all lines. */
export function ReserveFields({
  budget: { project, currency },
  lineKey,
}: {
  budget: Budget
  lineKey: string
}) {
  const { t } = useTranslation()
  const { contingency, contingencyMode = 'fixed', profitMargin } = project.budget ?? {}
  if (lineKey === 'profitMargin') {
    return (
      <AmountField
        label={t('billing.margin.share', 'Share of all lines with contingency')}
        suffix="%"
        value={profitMargin}
        onChange={(share) => setBudget(project.id, { profitMargin: share ?? 0 })}
      />
    )
  }
  return (
    <>
      <Segmented
        label={t('billing.overtime.mode', 'Planned as')}
        value={contingencyMode}
        onChange={(mode) => setBudget(project.id, { contingencyMode: mode })}
        segments={[
          { value: 'fixed', label: t('billing.overtime.fixed', 'Amount') },
          { value: 'percent', label: t('billing.contingency.percent', 'Share of all lines') },
        ]}
      />
      <AmountField
        label={t('billing.line.contingency', 'Contingency')}
        suffix={contingencyMode === 'percent' ? '%' : currency}
        value={contingency}
        onChange={(amount) => setBudget(project.id, { contingency: amount ?? 0 })}
      />
    </>
  )
}
