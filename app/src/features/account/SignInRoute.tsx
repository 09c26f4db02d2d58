import { Link, useNavigate } from 'react-router'
import { askToSignOut, authSettled, useAuthState } from '@/data/auth'
import { takePendingInviteRedirect } from '@/data/auth/mailLink'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { AccountPage } from './components/AccountPage'
import { SignInForm } from './components/SignInForm'
import { useLeaveWhenSignedIn } from './hooks/useLeaveWhenSignedIn'
import { useReturnPath } from './hooks/useReturnPath'

/** Finalized papers without an account wait for their number, and lead here. */
const isWaitingPaper = (path: string) => /^\/accounting\/(invoices|quotes)\/./.test(path)

export default function SignInRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { from, linkTo } = useReturnPath()
  const { status, user } = useAuthState()
  useLeaveWhenSignedIn(from)

  const goOn = async () => {
    await authSettled()
    void navigate((await takePendingInviteRedirect()) ?? from, { replace: true })
  }
  return (
    <AccountPage
      title={t('account.signIn.title', 'Sign in')}
      text={
        isWaitingPaper(from)
          ? t(
              'account.signIn.number',
              'For the number of your invoice or quote. Also for a second device, or a crew around your project.',
            )
          : t('account.signIn.text', 'For a second device, or a crew around your project.')
      }
      showsDeviceData
    >
      <SignInForm
        email={status === 'expired' ? user?.email : undefined}
        key={user?.uid}
        forgotten={
          <Link to={linkTo('/forgot-password')} className="link">
            {t('account.signIn.forgot', 'Forgot it?')}
          </Link>
        }
        onSignedIn={() => void goOn()}
      />
      {status === 'expired' && (
        // Otherwise nobody else could sign in here, nor anybody whose account is gone.
        <Button variant="quiet" onClick={askToSignOut}>
          {t('account.reauth.signOut', 'Sign out on this device')}
        </Button>
      )}
      <p className="center">
        {t('account.signIn.new', 'New here?')}{' '}
        <Link to={linkTo('/signup')} className="link">
          {t('account.signUp.title', 'Create an account')}
        </Link>
      </p>
    </AccountPage>
  )
}
