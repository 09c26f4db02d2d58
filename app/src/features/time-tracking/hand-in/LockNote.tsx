import { Lock } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import type { WeekReview } from './weekReview'
import './LockNote.css'

/** Why a day can't be changed now, and the way to change it all the same. */
export function LockNote({ review, onReopen }: { review: WeekReview; onReopen: () => void }) {
  const { t } = useTranslation()
  if (review.status === 'open') return null
  const texts = {
    submitted: t('timeTracking.handIn.submittedText', 'This week is handed in.'),
    approved: t(
      'timeTracking.handIn.approvedText',
      'This week is approved. Only the owner of the project can return it.',
    ),
    rejected: review.reason
      ? t('timeTracking.handIn.returnedReason', 'This week was returned: {reason}', { reason: review.reason })
      : t('timeTracking.handIn.returnedText', 'This week was returned. Correct it, and hand it in again.'),
  }
  return (
    <p className={`lock-note is-${review.status}`}>
      {review.status !== 'rejected' && <Lock aria-hidden="true" />}
      <span className="grow">{texts[review.status]}</span>
      {review.status === 'submitted' && (
        <Button size="sm" onClick={onReopen}>
          {t('timeTracking.handIn.change', 'Change')}
        </Button>
      )}
    </p>
  )
}
