import { LogIn } from 'lucide-react'
import { useState } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '@/i18n'
import { ButtonLink, EmptyState, Notice } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { AccountDataCard } from './AccountDataCard'
import { AgentAccessCard } from './AgentAccessCard'
import { ConsentsCard } from './ConsentsCard'
import { ProfileCard } from './ProfileCard'
import { SessionsCard } from './SessionsCard'
import { SigningInCard } from './SigningInCard'

const OwnActivity = lazyWithRetry(() => import('../activity/OwnActivity'), { componentName: 'OwnActivity' })

const back = `?from=${encodeURIComponent('/settings?section=account')}`

export default function AccountSettings() {
  const { t } = useTranslation()
  const { user, status } = useAuthContext().auth
  const isOnline = useOnlineStatus()
  const [parameters] = useSearchParams()
  const [wasOnline, setWasOnline] = useState(isOnline)
  if (isOnline && !wasOnline) setWasOnline(true)
  if (!user || status !== 'signedIn') {
    return (
      <EmptyState
        illustration="people"
        title={
          status === 'expired'
            ? t(
                'account.reauth.ended',
                'Your session has ended. What you edit stays on this device until you sign in again.',
              )
            : t('account.settings.signedOut', 'You can plan everything without an account')
        }
        description={
          status === 'expired'
            ? t('account.settings.expiredText', 'What is not in the cloud yet follows once you are back.')
            : t(
                'account.settings.signedOutText',
                'With one, your second device has the same projects, a crew can join them, and invoices get their numbers.',
              )
        }
      >
        <ButtonLink variant="primary" icon={LogIn} to={`/signin${back}`}>
          {t('account.signIn.title', 'Sign in')}
        </ButtonLink>
        {status !== 'expired' && (
          <ButtonLink to={`/signup${back}`}>{t('account.signUp.title', 'Create an account')}</ButtonLink>
        )}
      </EmptyState>
    )
  }
  if (parameters.get('view') === 'activity') return <OwnActivity uid={user.uid} />
  return (
    <>
      <ProfileCard />
      {wasOnline && (
        // Only hidden while the network is gone: a dialog of theirs stays open with what was typed.
        <div className="contents" hidden={!isOnline}>
          <SigningInCard />
          <SessionsCard />
          <ConsentsCard uid={user.uid} />
          <AgentAccessCard uid={user.uid} />
        </div>
      )}
      {!isOnline && (
        <Notice>
          {t('account.settings.offline', 'You are offline. The rest of your account shows with a network.')}
        </Notice>
      )}
      <AccountDataCard />
    </>
  )
}
