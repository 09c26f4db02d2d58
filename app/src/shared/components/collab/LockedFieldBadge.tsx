import type { CSSProperties } from 'react'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import './LockedFieldBadge.css'

interface LockedFieldBadgeProps {
  isActive: boolean
  holder: { displayName?: string | null; color?: string } | null
  /** Whether this page holds the field. */
  selfHolds?: boolean
  /** Text in place of who edits the field. */
  text?: string
  className?: string
}

/** Says who edits a field. */
export function LockedFieldBadge({
  isActive,
  holder,
  selfHolds = false,
  text: given,
  className,
}: LockedFieldBadgeProps) {
  const { t } = useTranslation()
  if (!isActive || !holder) return null
  const name = holder.displayName?.trim()
  const text =
    given ??
    (selfHolds
      ? t('collab.field.lockedByYou', 'You are editing')
      : name
        ? t('collab.field.lockedBy', '{name} is editing', { name })
        : t('collab.field.beingEdited', 'Someone is editing'))
  return (
    <span
      role="status"
      aria-label={text}
      data-testid="locked-field-badge"
      className={classNames('locked-field-badge', className)}
      style={holder.color ? ({ '--holder': holder.color } as CSSProperties) : undefined}
    >
      <span className="clip">{text}</span>
    </span>
  )
}
