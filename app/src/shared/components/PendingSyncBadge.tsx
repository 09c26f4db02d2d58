/*
 * Counts the waiting side effects of one kind and combines that with the online status to decide
 * whether a badge appears and what it says.
 */
import { CloudUpload } from 'lucide-react'
import type { Translate } from '@/i18n'
import { usePendingSideEffects } from '@/shared/hooks/sync/usePendingSideEffects'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { Badge } from './Badge'

interface PendingSyncBadgeProps {
  t: Translate
  /** Of the work that waits, such as "storage-upload". */
  kind: string
  /**
   * Unless this is false, the badge is gone while online, even with work still waiting.
   */
  hideWhenOnline?: boolean
  className?: string
}

/** Says that something goes out as soon as there is a network. */
export function PendingSyncBadge({ t, kind, hideWhenOnline = true, className }: PendingSyncBadgeProps) {
  const count = usePendingSideEffects(kind).pending.length
  const isOnline = useOnlineStatus()
  // With nothing waiting there is no badge, online or offline.
  if (!count || (isOnline && hideWhenOnline)) return null
  // Used alone for a single item and as part of the longer text otherwise: 3 items read "3 pending
  // — Will send when online".
  const label = t('offline.badge.willSendWhenOnline', 'Will send when online')
  return (
    <span
      role="status"
      aria-live="polite"
      className={className}
      data-testid="pending-sync-badge"
      data-pending-count={count}
    >
      <Badge tone="warning">
        <CloudUpload size={12} aria-hidden="true" />
        {count === 1 ? label : t('offline.badge.pendingCount', '{count} pending — {label}', { count, label })}
      </Badge>
    </span>
  )
}
