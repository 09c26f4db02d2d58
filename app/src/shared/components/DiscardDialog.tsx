/*
 * Gives the confirm dialog its wording for unsaved input: cancelling means to keep editing,
 * confirming calls `onDiscard`. It holds no state, so the caller has to close it through `isOpen`.
 */
import { useTranslation } from '@/i18n'
import { ConfirmDialog } from './ConfirmDialog'

interface DiscardDialogProps {
  isOpen: boolean
  onGoOn: () => void
  onDiscard: () => void
}

/** Asks before a form goes away with what somebody typed. */
export function DiscardDialog({ isOpen, onGoOn, onDiscard }: DiscardDialogProps) {
  const { t } = useTranslation()
  return (
    <ConfirmDialog
      isOpen={isOpen}
      isDestructive
      title={t('ui.discard.title', 'Discard your changes?')}
      confirmText={t('ui.discard.confirm', 'Discard')}
      cancelText={t('ui.discard.goOn', 'Keep editing')}
      onCancel={onGoOn}
      onConfirm={onDiscard}
    />
  )
}
