import { useTranslation } from '@/i18n'
import { Status, type StatusLevel } from '@/shared/components'
import type { WeekReview } from './weekReview'

const levels: Record<WeekReview['status'], StatusLevel> = {
  open: 'ring',
  submitted: 'half',
  approved: 'full',
  rejected: 'triangle',
}

export function WeekStatus({ status }: Pick<WeekReview, 'status'>) {
  const { t } = useTranslation()
  const names: Record<WeekReview['status'], string> = {
    open: t('timeTracking.handIn.open', 'Open'),
    submitted: t('timeTracking.handIn.submitted', 'Handed in'),
    approved: t('timeTracking.handIn.approved', 'Approved'),
    rejected: t('timeTracking.handIn.returned', 'Returned'),
  }
  return (
    <Status level={levels[status]} compact={false}>
      {names[status]}
    </Status>
  )
}
