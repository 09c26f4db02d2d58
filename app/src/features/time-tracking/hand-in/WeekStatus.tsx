/*
 * Draws how far a week is as a mark with a translated name beside it. Two tables keyed by the same
 * union supply mark and name, so a status added to either type doesn't compile until both have it.
 */
import type { HandedInWeek } from '@/data/records/timesheetProjects'
import { useTranslation } from '@/i18n'
import { Status, type StatusLevel } from '@/shared/components'

type WeekState = HandedInWeek['status'] | 'open'

/**
 * A week taken back has the same ring as an open one; only the name differs.
 */
const levels: Record<WeekState, StatusLevel> = {
  open: 'ring',
  withdrawn: 'ring',
  submitted: 'half',
  approved: 'full',
  rejected: 'triangle',
}

interface WeekStatusProps {
  status: WeekState
  /** Shows only the mark on phones. */
  compact?: boolean
}

export function WeekStatus({ status, compact = false }: WeekStatusProps) {
  const { t } = useTranslation()
  const names: Record<WeekState, string> = {
    open: t('timeTracking.handIn.open', 'Open'),
    withdrawn: t('timeTracking.handIn.withdrawn', 'Taken back'),
    submitted: t('timeTracking.handIn.submitted', 'Handed in'),
    approved: t('timeTracking.handIn.approved', 'Approved'),
    rejected: t('timeTracking.handIn.returned', 'Returned'),
  }
  return (
    <Status level={levels[status]} compact={compact}>
      {names[status]}
    </Status>
  )
}
