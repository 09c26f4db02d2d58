import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'

interface CornerAdjustBarProps {
  isApplying: boolean
  onReset: () => void
  onRetake: () => void
  onApply: () => void
}

/** What stands below a page whose corners are being dragged. */
export function CornerAdjustBar({ isApplying, onReset, onRetake, onApply }: CornerAdjustBarProps) {
  const { t } = useTranslation()
  return (
    <>
      <p className="secondary">
        {t('documentScanner.adjust.hint', 'Drag the corners to match the document edges, then tap Apply.')}
      </p>
      <div className="line">
        <Button disabled={isApplying} onClick={onReset}>
          {t('documentScanner.adjust.reset', 'Reset')}
        </Button>
        <Button disabled={isApplying} onClick={onRetake}>
          {t('documentScanner.actions.retake', 'Retake')}
        </Button>
        <Button variant="primary" disabled={isApplying} onClick={onApply}>
          {isApplying
            ? t('documentScanner.adjust.applying', 'Applying…')
            : t('documentScanner.adjust.apply', 'Apply')}
        </Button>
      </div>
    </>
  )
}
