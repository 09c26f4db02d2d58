import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'

interface DiscardScanDialogProps {
  isOpen: boolean
  count: number
  onDiscard: () => void
  onKeep: () => void
}

export function DiscardScanDialog({ isOpen, count, onDiscard, onKeep }: DiscardScanDialogProps) {
  const { t } = useTranslation()
  return (
    <ConfirmDialog
      isOpen={isOpen}
      isDestructive
      title={t('documentScanner.actions.discardScan', 'Discard scan?')}
      message={t(
        'documentScanner.actions.discardScanBody',
        '{count} pages will be lost. This cannot be undone.',
        { count },
      )}
      cancelText={t('documentScanner.actions.discardScanCancel', 'Keep scanning')}
      confirmText={t('documentScanner.actions.discardScanConfirm', 'Discard')}
      onConfirm={onDiscard}
      onCancel={onKeep}
    />
  )
}
