import { useEffect } from 'react'
import { Link, useNavigate } from 'react-router'
import { authSettled, useAuthState } from '@/data/auth'
import { takePendingInviteRedirect } from '@/data/auth/mailLink'
import { useTranslation } from '@/i18n'
import { AccountPage } from './components/AccountPage'
import { SignInForm } from './components/SignInForm'
import { useReturnPath } from './hooks/useReturnPath'

export default function SignInRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { from, linkTo } = useReturnPath()
  const { status, user } = useAuthState()
  const isSignedIn = status === 'signedIn' || status === 'mfaChallenge'

  const goOn = async () => {
    await authSettled()
    void navigate((await takePendingInviteRedirect()) ?? from, { replace: true })
  }
  // Also for who comes by an old bookmark, or signed in in another tab.
  useEffect(() => {
    if (isSignedIn) void navigate(from, { replace: true })
  }, [isSignedIn, from, navigate])

  return (
    <AccountPage
      title={t('account.signIn.title', 'Sign in')}
      text={t('account.signIn.text', 'For a second device, or a crew around your project.')}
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
      <p className="center">
        {t('account.signIn.new', 'New here?')}{' '}
        <Link to={linkTo('/signup')} className="link">
          {t('account.signUp.title', 'Create an account')}
        </Link>
      </p>
    </AccountPage>
  )
}
