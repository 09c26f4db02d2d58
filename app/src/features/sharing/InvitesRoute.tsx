import { useEffect } from 'react'
import { useNavigate, useSearchParams } from 'react-router'
import { useReceivedInvites } from '@/core/collab/useReceivedInvites'
import { keepPendingInvite } from '@/data/auth/mailLink'
import { useTranslation } from '@/i18n'
import { Button, EmptyState, ErrorState, Notice, PageHeader } from '@/shared/components'
import { ReceivedInvites } from '@/shared/components/collab/ReceivedInvites'
import { useAuthContext } from '@/shared/contexts/appContexts'
import './InvitesRoute.css'

/** Every invitation that waits for an answer. Links in mails lead here, also for people who have to sign in first. */
export default function InvitesRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const id = useSearchParams()[0].get('id')
  const { status, user } = useAuthContext().auth
  const { invites, isLoading, isError, refetch } = useReceivedInvites()
  useEffect(() => {
    if (id && status === 'signedOut') void keepPendingInvite(id)
  }, [id, status])
  const isForOthers = !!id && !!user && !isLoading && !isError && !invites.some((invite) => invite.id === id)

  return (
    <div className="invites-page">
      <PageHeader title={t('navigation.pages.invites', 'Invitations')} />
      {!user ? (
        <EmptyState
          title={t('sharing.invites.signInTitle', 'Sign in to see your invitation')}
          description={t(
            'sharing.invites.signInText',
            'Use the address that it was sent to. Without an account, create one with that address.',
          )}
          action={{ label: t('sharing.needs.signIn', 'Sign in'), onClick: () => void navigate('/signin') }}
        >
          <Button onClick={() => void navigate('/signup')}>
            {t('account.signUp.title', 'Create an account')}
          </Button>
        </EmptyState>
      ) : isError && !invites.length ? (
        <ErrorState
          title={t('sharing.invites.failed', 'Your invitations could not be loaded')}
          primaryAction={{ label: t('ui.tryAgain', 'Try again'), onClick: () => void refetch() }}
        />
      ) : (
        <>
          {isForOthers && (
            <Notice tone="warning" title={t('sharing.invites.wrongTitle', 'This invitation is not open')}>
              {t(
                'sharing.invites.wrongText',
                'It went to another address than {email}, was answered, or has ended. What you have joined is on your dashboard; otherwise ask for a new link.',
                { email: user.email ?? '' },
              )}
            </Notice>
          )}
          <ReceivedInvites />
          {!invites.length && !isLoading && !isForOthers && (
            <EmptyState
              title={t('sharing.invites.none', 'No open invitations')}
              description={t(
                'sharing.invites.noneText',
                'When somebody wants to plan a project with you, it turns up here.',
              )}
            />
          )}
        </>
      )}
    </div>
  )
}
