/*
 * Shows one drive as a list item: a dot for online or not, its label, a badge if the permission
 * doesn't last, its state in words and, for an offline drive, a button to reconnect.
 */
import { useTranslation } from '@/i18n'
import { Badge, Button } from '@/shared/components'
import { useDriveWord } from '../drives/driveWords'
import type { Drive } from '../drives/useDrives'

interface ReviewDriveRowProps {
  drive: Pick<Drive, 'handleId' | 'label' | 'isOnline' | 'persisted' | 'needsRepick' | 'permissionState'>
  /**
   * Without it an offline drive gets no button.
   */
  onProbe?: () => void
}

/** A drive beside the tree that it gets. */
export function ReviewDriveRow({ drive, onProbe }: ReviewDriveRowProps) {
  const { t } = useTranslation()
  const wordOf = useDriveWord()
  // useDrives sets persisted to false when the permission state is "prompt", that is, when the
  // browser has to ask again. This is separate from isOnline, so the badge has its own condition.
  const { handleId, label, isOnline, persisted } = drive
  return (
    <li className="review-drive" data-testid={`review-drive-${handleId}`}>
      <i className={isOnline ? 'drive-dot is-online' : 'drive-dot'} aria-hidden="true" />
      <span className="grow clip" title={label}>
        {label}
      </span>
      {!persisted && (
        <span data-testid={`review-drive-no-persist-${handleId}`}>
          <Badge>{t('dataManagement.review.noPersistBadge', 'No reload')}</Badge>
        </span>
      )}
      <span className="muted">{wordOf(drive)}</span>
      {!isOnline && onProbe && (
        <Button variant="link" data-testid={`review-probe-${handleId}`} onClick={onProbe}>
          {t('dataManagement.review.reconnect', 'Reconnect')}
        </Button>
      )}
    </li>
  )
}
