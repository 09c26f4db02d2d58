import { useTranslation } from '@/i18n'
import { ErrorState } from '@/shared/components'
import { reloadApp } from '@/shared/utils/reloadApp'
import './DialogFailure.css'

/** Stands in for a dialog that could not load. */
export function DialogFailure({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const closing = { label: t('ui.close', 'Close'), onClick: onClose }
  return (
    <div className="ui-modal-failure ui-card">
      {navigator.onLine === false ? (
        // Without a network a reload would take the page away, too.
        <ErrorState
          title={t('errors.modal.awayTitle', 'This is not on this device yet')}
          description={t('errors.modal.awayText', 'Try again once you are online.')}
          secondaryAction={closing}
        />
      ) : (
        <ErrorState
          title={t('errors.modal.title', 'Dialog failed to load')}
          description={t(
            'errors.modal.description',
            'This dialog could not load. Refresh the page and try again.',
          )}
          primaryAction={{ label: t('errors.modal.refresh', 'Refresh page'), onClick: () => reloadApp() }}
          secondaryAction={closing}
        />
      )}
    </div>
  )
}
