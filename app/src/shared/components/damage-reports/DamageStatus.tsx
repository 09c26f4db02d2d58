import { damageStatusName } from '@/data/damage-reports'
import type { DamageReport } from '@/data/records/damageReports'
import { useTranslation } from '@/i18n'
import { Status, type StatusLevel } from '@/shared/components'

export const damageStatusLevels: Readonly<Record<NonNullable<DamageReport['status']>, StatusLevel>> = {
  draft: 'ring',
  submitted: 'half',
  in_review: 'half',
  resolved: 'full',
  rejected: 'struck',
  voided: 'struck',
}

export function DamageStatus({
  status = 'draft',
  compact,
}: Pick<DamageReport, 'status'> & { compact?: boolean }) {
  const { t } = useTranslation()
  return (
    <Status isQuiet level={damageStatusLevels[status]} compact={compact ?? true}>
      {damageStatusName(t, status)}
    </Status>
  )
}
