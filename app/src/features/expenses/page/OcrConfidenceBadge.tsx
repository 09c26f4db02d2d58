import { TriangleAlert } from 'lucide-react'
import type { Translate } from '@/i18n'
import { Tooltip } from '@/shared/components'
import { classNames } from '@/shared/utils/classNames'

/** From which confidence on a reading needs no look, and from which on it is all but sure. */
const needsReview = 0.7
const isSure = 0.85

interface OcrConfidenceBadgeProps {
  field: { value: unknown; confidence?: number } | null | undefined
  t: Translate
}

/** How sure the recognition is of what it has filled in. */
export function OcrConfidenceBadge({ field, t }: OcrConfidenceBadgeProps) {
  const { confidence } = field ?? {}
  if (typeof confidence !== 'number' || !(confidence > 0)) return null
  const pct = String(Math.round(confidence * 100))
  const isDoubtful = confidence < needsReview
  const hint = isDoubtful
    ? t('expenses.ocr.doubtful', 'OCR confidence is low ({pct}%) — double-check before saving', { pct })
    : t('expenses.ocr.filled', 'Auto-filled by OCR with {pct}% confidence', { pct })
  return (
    <Tooltip content={hint}>
      <span className={classNames('ocr', isDoubtful && 'is-doubtful', confidence >= isSure && 'is-sure')}>
        {isDoubtful && <TriangleAlert />}
        {isDoubtful
          ? t('expenses.ocr.review', 'Needs review')
          : t('expenses.ocr.read', 'OCR {pct}%', { pct })}
      </span>
    </Tooltip>
  )
}
