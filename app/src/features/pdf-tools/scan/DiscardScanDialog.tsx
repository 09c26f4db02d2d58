import { useTranslation } from '@/i18n'
import { ConfirmDialog } from '@/shared/components'

interface DiscardScanDialogProps {
  isOpen: boolean
  count: number
  onDiscard: () => void
  onKeep: () => void
}

export function DiscardScanDialog({ isOpen, count, onDiscard, onKeep }: DiscardScanDialogProps) {
  const { t, tPlural } = useTranslation()
  return (
    <ConfirmDialog
      isOpen={isOpen}
      isDestructive
      title={t('documentScanner.actions.discardScan', 'Discard scan?')}
      message={tPlural('documentScanner.actions.discardScanBody', count, {
        one: '{count} page will be lost. This cannot be undone.',
        other: '{count} pages will be lost. This cannot be undone.',
      })}
      cancelText={t('documentScanner.actions.discardScanCancel', 'Keep scanning')}
      confirmText={t('documentScanner.actions.discardScanConfirm', 'Discard')}
      onConfirm={onDiscard}
      onCancel={onKeep}
    />
  )
}
