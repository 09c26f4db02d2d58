import { RotateCcw, TriangleAlert } from 'lucide-react'
import type { ValueDrift } from '@/data/call-sheets'
import { useTranslation } from '@/i18n'
import { Button, Popover } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'
import './DriftIndicator.css'

interface DriftIndicatorProps {
  hasOverride: boolean
  drift: ValueDrift | null | undefined
  onReset: () => void
}

const textOf = (value: unknown): string =>
  (Array.isArray(value) ? value.filter(Boolean).join(', ') : String(value ?? '')).trim()

/** Says beside a field that somebody changed it by hand, or that the project has changed since. */
export function DriftIndicator({ hasOverride, drift, onReset }: DriftIndicatorProps) {
  const { t } = useTranslation()
  if (!hasOverride && !drift) return null
  const empty = t('callSheet.drift.empty', '(empty)')
  const live = textOf(drift?.liveValue) || empty
  const description = !drift
    ? t('callSheet.drift.overrideOnly', "You've customized this field")
    : hasOverride
      ? t('callSheet.drift.overrideAndDrift', 'Project data changed: {live}. Your override is active.', {
          live,
        })
      : t('callSheet.drift.driftOnly', 'Updated from project: {old} → {new}', {
          old: textOf(drift.snapshotValue) || empty,
          new: live,
        })
  return (
    <Popover
      label={description}
      align="end"
      className="drift-text"
      trigger={
        <button data-edits type="button" className={classNames('drift-badge', !drift && 'is-own')}>
          {drift && <TriangleAlert />}
          {drift
            ? t('callSheet.drift.changed', 'Project changed')
            : t('callSheet.drift.own', 'Your own text')}
        </button>
      }
    >
      <p role="status" aria-label={description}>
        {description}
      </p>
      {hasOverride && (
        <Button data-edits icon={RotateCcw} size="sm" onClick={onReset}>
          {t('callSheet.drift.reset', 'Reset to project data')}
        </Button>
      )}
    </Popover>
  )
}
