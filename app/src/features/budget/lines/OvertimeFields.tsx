import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { setBudget } from '../budgetEdits'
import type { Budget } from '../useBudget'

export function OvertimeFields({ budget: { project, timesheets } }: { budget: Budget }) {
  const { t } = useTranslation()
  const { overtimeMode = 'fixed', overtimePercent } = project.budget ?? {}
  return (
    <>
      <Segmented
        label={t('billing.overtime.mode', 'Planned as')}
        value={overtimeMode}
        onChange={(mode) => setBudget(project.id, { overtimeMode: mode })}
        segments={[
          { value: 'fixed', label: t('billing.overtime.fixed', 'Amount') },
          { value: 'percent', label: t('billing.overtime.percent', 'Share of crew') },
          ...(timesheets.length || overtimeMode === 'timeTracking'
            ? [{ value: 'timeTracking' as const, label: t('billing.overtime.timeTracking', 'Timesheets') }]
            : []),
        ]}
      />
      {overtimeMode === 'percent' && (
        <AmountField
          label={t('billing.overtime.share', 'Share of what the crew costs')}
          suffix="%"
          value={overtimePercent}
          onChange={(share) => setBudget(project.id, { overtimePercent: share ?? 0 })}
        />
      )}
      {overtimeMode === 'timeTracking' && (
        <p className="muted">
          {t(
            'billing.overtime.fromTimesheets',
            'Nothing is set aside. Overtime counts as spent once timesheets have it.',
          )}
        </p>
      )}
    </>
  )
}
