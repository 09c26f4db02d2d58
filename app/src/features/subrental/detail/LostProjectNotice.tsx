import { useIsDownloaded, useRecord } from '@/core/records'
import { projects } from '@/data/records/projects'
import type { RentalTransaction } from '@/data/records/rentalTransactions'
import { isBeforeHandover, isBooked } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { Notice } from '@/shared/components'

/**
 * What was agreed outlives its project: whoever has deleted that may not need the gear any more. Others go on with one that
 * was only closed to this person, and no device knows for long which it was.
 */
export function LostProjectNotice({ rental }: { rental: RentalTransaction }) {
  const { t } = useTranslation()
  const { linked_project_id, status } = rental
  const project = useRecord(projects, linked_project_id ?? '')
  const isComplete = useIsDownloaded()
  const isKept = isBooked(status) && isBeforeHandover(status)
  if (!linked_project_id || !isKept || !isComplete || (project && !project.deletedAt)) return null
  return (
    <Notice tone="warning">
      {t(
        'subrentals.lostProject',
        'The project of this sub-rental is no longer among yours, but the gear stays booked. Cancel it if nobody needs the gear.',
      )}
    </Notice>
  )
}
