import { CloudAlert, type LucideIcon } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { useDeadletterCount } from '@/shared/hooks/sync/useDeadletterCount'
import { eventBus } from '@/shared/services/eventBus'

/** Counts the changes that the server refused, and opens their review. */
export function DeadletterStatusPill() {
  const { t } = useTranslation()
  const count = useDeadletterCount()
  if (count <= 0) return null
  const label =
    count === 1
      ? t('deadletter.badge.label', '{count} change needs attention', { count })
      : t('deadletter.badge.labelPlural', '{count} changes need attention', { count })
  return (
    <Pill
      icon={CloudAlert}
      count={count}
      label={label}
      testId="deadletter-status-pill"
      onClick={() => eventBus.publish('sync:deadletter-open')}
    />
  )
}

interface PillProps {
  icon: LucideIcon
  count: number
  label: string
  onClick: () => void
  testId?: string
}

export function Pill({ icon: Icon, count, label, onClick, testId }: PillProps) {
  return (
    <button
      type="button"
      className="sync-pill"
      aria-label={label}
      title={label}
      onClick={onClick}
      data-testid={testId}
    >
      <Icon size={14} />
      <span className="num">{count}</span>
    </button>
  )
}
