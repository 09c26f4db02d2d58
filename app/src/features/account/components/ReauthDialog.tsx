import { useRef } from 'react'
import { useAuthState } from '@/data/auth'
import { useTranslation } from '@/i18n'
import { Button, Dialog } from '@/shared/components'
import { SignInForm } from './SignInForm'
import './MfaChallengeDialog.css'

interface ReauthDialogProps {
  onClose: () => void
  onForgotten: () => void
  onSignOut: () => void
}

/** Signs somebody in again whose session has ended. */
export function ReauthDialog({ onClose, onForgotten, onSignOut }: ReauthDialogProps) {
  const { t } = useTranslation()
  const { user } = useAuthState()
  const password = useRef<HTMLInputElement>(null)
  return (
    <Dialog
      isOpen
      onClose={onClose}
      width={440}
      initialFocus={password}
      title={t('account.reauth.title', 'Sign in again')}
      description={t(
        'account.reauth.text',
        'Your session has ended. Your data is safe on this device, and what is not in the cloud yet follows as soon as you are back.',
      )}
    >
      <div className="challenge">
        <SignInForm
          email={user?.email}
          forgotten={
            <button type="button" className="link" onClick={onForgotten}>
              {t('account.signIn.forgot', 'Forgot it?')}
            </button>
          }
          onSignedIn={onClose}
          passwordRef={password}
        />
        <Button variant="quiet" onClick={onSignOut}>
          {t('account.reauth.signOut', 'Sign out on this device')}
        </Button>
      </div>
    </Dialog>
  )
}
