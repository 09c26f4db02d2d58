/*
 * Asks for consent to cloud sync in a dialog that cannot be dismissed: the ways out are to agree
 * or to sign out. Agreeing records the consent, reads the status again and then asks for a sync.
 * The component draws nothing once the status is no longer 'missing'.
 */
import { useCloudSyncConsent } from '@/data/auth'
import { describeConsent, recordConsent } from '@/data/auth/consents'
import { useTranslation } from '@/i18n'
import { Button, ModalShell, Notice } from '@/shared/components'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { eventBus } from '@/shared/services/eventBus'
import { useAccountAction } from '../hooks/useAccountAction'
import './MfaChallengeDialog.css'

/**
 * Given to the dialog as `onClose`, so an attempt to close it has no effect.
 */
const stay = () => {}

/** Asks whoever is signed in without ever having agreed to cloud sync. A withdrawal is an answer too. */
export function ConsentMigrationModal({ uid, onSignOut }: { uid: string; onSignOut: () => void }) {
  const { t, locale } = useTranslation()
  const isOnline = useOnlineStatus()
  const { status, refetch } = useCloudSyncConsent(uid)
  const { isBusy, error, run } = useAccountAction()
  // A status of 'withdrawn' does not bring the question back. Offline, the question waits, since
  // the answer could not be recorded.
  if (status !== 'missing' || !isOnline) return null

  const title = t('account.consentDialog.title', 'May your data go to the cloud?')
  // The same string is shown and handed to `describeConsent` with the locale, so the record
  // describes the words that were on the screen. Showing another text than this one would break
  // that link.
  const text = t(
    'account.consentDialog.text',
    'Signed in, Kelvora keeps your projects, gear, contacts and papers on its server too, so that all your devices have them. You can withdraw this in Settings at any time; what is on this device stays.',
  )
  const agree = () =>
    run(async () => {
      // The order matters: a failure here or in the refetch stops the function before a sync is
      // requested, so none is asked for without a recorded consent.
      await recordConsent(await describeConsent('cloud_sync', text, locale))
      await refetch()
      eventBus.publish('sync:requested')
    })
  return (
    <ModalShell isOpen onClose={stay} keepOpenOutside role="alertdialog" label={title} width={480}>
      <div className="ui-dialog-body challenge">
        <h2>{title}</h2>
        <p className="secondary">{text}</p>
        {error && <Notice tone="error">{error}</Notice>}
        <Button variant="primary" busy={isBusy} onClick={() => void agree()}>
          {t('account.consentDialog.agree', 'Consent and continue')}
        </Button>
        <Button onClick={onSignOut}>{t('account.consentDialog.signOut', 'Sign out instead')}</Button>
      </div>
    </ModalShell>
  )
}
