/*
 * Shows progress through a batch as a bar and a percentage, with a written count above them if
 * there is a label. Without one, the bar itself gets a general label.
 */
import { useTranslation } from '@/i18n'
import { ProgressBar } from '@/shared/components'
import { numberFormat } from '@/shared/utils/numberFormat'
import './BatchProgressBar.css'

interface BatchProgressBarProps {
  /** How many files are done. */
  current: number
  total?: number
  label?: string
}

/** How many of several files are done; nothing for a single one. */
export function BatchProgressBar({ current, total = 0, label }: BatchProgressBarProps) {
  const { t, locale } = useTranslation()
  // Also guards the division below, as a missing total counts as 0. With 3 of 4 done, the quotient
  // 0.75 is formatted as 75% in English.
  if (total <= 1) return null
  return (
    <div className="batch-progress">
      {label && (
        <p>
          <span className="clip">{label}</span>
          <span>
            {current} / {total}
          </span>
        </p>
      )}
      <ProgressBar
        value={current}
        max={total}
        label={label ?? t('pdfTools.common.batchProgress', 'Batch progress')}
      />
      <small>{numberFormat(locale, { style: 'percent' }).format(current / total)}</small>
    </div>
  )
}
