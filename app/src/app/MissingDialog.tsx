import { useEffect, useState } from 'react'
import { useTranslation } from '@/i18n'
import { ErrorState } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { reloadApp } from '@/shared/utils/reloadApp'
import { dialogRequests } from './dialogRequests'
import './MissingDialog.css'

/** The dialog that somebody asked for last. */
function useAskedDialog() {
  const { status } = useAuthContext().auth
  const [asked, setAsked] = useState<string | null>(null)
  useEffect(() => {
    const stops = Object.entries(dialogRequests).map(([name, follow]) => follow(() => setAsked(name)))
    return () => {
      for (const stop of stops) stop()
    }
  }, [])
  useEffect(() => {
    // Nobody gets in without it.
    if (status === 'mfaChallenge') setAsked('MfaChallengeModalContainer')
  }, [status])
  return [asked, () => setAsked(null)] as const
}

/** Says that a dialog could not load, once somebody asks for it: one notice, however many are missing. */
export function MissingDialog({ missing }: { missing: ReadonlySet<string> }) {
  const { t } = useTranslation()
  const [asked, close] = useAskedDialog()
  if (!asked || !missing.has(asked)) return null
  const closing = { label: t('ui.close', 'Close'), onClick: close }
  return (
    <div className="ui-modal-failure ui-card">
      {navigator.onLine === false ? (
        // Loaded anew without a network, the page would be gone too.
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
