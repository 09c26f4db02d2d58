import { useCallback } from 'react'
import { rememberMe } from '@/data/auth/authStorage'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { showToast } from '@/shared/services/showToast'
import { useSessionExpiration } from '../hooks/useSessionExpiration'

/** Warns people who didn't ask to stay signed in before their session ends. */
export function SessionExpirationWarning() {
  const { t } = useTranslation()
  const { actions } = useAuthContext().auth
  const onExtended = useCallback(
    () =>
      void showToast({
        type: 'success',
        message: t('session.extendedSuccess', 'Session extended successfully'),
        duration: 3000,
      }),
    [t],
  )
  const { showWarning, formattedTimeRemaining, extendSession, dismissWarning } = useSessionExpiration({
    isActive: !rememberMe.get(),
    onExtended,
    async onExpired() {
      await actions.signOut({ clearData: false })
      showToast({
        type: 'info',
        message: t(
          'session.signedOutInactivity',
          'You have been signed out due to inactivity. Your data is safely stored locally.',
        ),
        duration: 6000,
      })
    },
  })
  return (
    <Dialog
      isOpen={showWarning}
      onClose={dismissWarning}
      onSubmit={() => void extendSession()}
      role="alertdialog"
      width={440}
      title={t('session.warningTitle', 'Are you still there?')}
      actions={
        <Button type="submit" variant="primary">
          {t('session.extend', 'Stay signed in')}
        </Button>
      }
    >
      <p>
        {t('session.warning', 'You are signed out in {time}. Your data stays on this device.', {
          time: formattedTimeRemaining,
        })}
      </p>
    </Dialog>
  )
}
