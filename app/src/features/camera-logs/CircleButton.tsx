/*
 * Draws a star button that shows whether a take is circled and hands the row over when pressed. It
 * keeps no state, so its look changes only when the parent passes a changed row.
 */
import { Star } from 'lucide-react'
import type { CameraLogRow } from '@/data/records/project-sections/cameraLogs'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import './CircleButton.css'

interface CircleButtonProps {
  row: CameraLogRow
  /**
   * Without this the mark still shows but cannot be pressed.
   */
  canEdit: boolean
  onCircle: (row: CameraLogRow) => void
}

/** Marks a take as the one that the director wants. */
export function CircleButton({ row, canEdit, onCircle }: CircleButtonProps) {
  const { t } = useTranslation()
  return (
    <button
      type="button"
      className={classNames('circle-take', row.circled && 'is-on')}
      aria-pressed={Boolean(row.circled)}
      aria-label={t('cameraLogs.circle', 'Circle take {take}', { take: row.take ?? '' })}
      disabled={!canEdit}
      onClick={() => onCircle(row)}
    >
      <Star />
    </button>
  )
}
