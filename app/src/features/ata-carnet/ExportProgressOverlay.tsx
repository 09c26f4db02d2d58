import { useTranslation } from '@/i18n'
import { Button, Dialog, ProgressBar } from '@/shared/components'
import { formatPercent } from '@/shared/utils/quantity'

/** Long work with its progress from 0 to 1. Closing it cancels. */
export function ExportProgressOverlay({ progress, onCancel }: { progress: number; onCancel: () => void }) {
  const { t } = useTranslation()
  const title = t('carnet.export.busy', 'Packing the carnet files')
  return (
    <Dialog
      isOpen
      title={title}
      width={440}
      onClose={onCancel}
      summary={formatPercent(Math.floor(progress * 100))}
      actions={<Button onClick={onCancel}>{t('ui.cancel', 'Cancel')}</Button>}
    >
      <ProgressBar value={progress} label={title} />
    </Dialog>
  )
}
