/*
 * Lists the sessions of the account and ends one of them or all the others. Both mutations
 * invalidate the query that fills the list, so an ended session goes away through a fresh read and
 * is not removed by hand. The current session is marked and has no button, so it can't be ended
 * from here. A failed read shows its message in the card, a failed ending shows it as a toast.
 */
import { Laptop, LogOut, Smartphone } from 'lucide-react'
import { useMutation, useQuery } from '@/core/query'
import { mapAuthErrorMessage } from '@/data/auth/authMessages'
import { authService } from '@/data/auth/authService'
import { revokeOtherSessions, revokeSession } from '@/data/auth/sessions'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { ageText } from '@/shared/components/ageText'
import { showToast } from '@/shared/services/showToast'
import { AccountCard, AccountRow } from '../components/AccountCard'
import { sessionsKey } from '../logic/sessionsKey'

/** Where the account is open, and how to end that. */
export function SessionsCard() {
  const { t } = useTranslation()
  const {
    data: sessions,
    isError,
    error,
  } = useQuery({ queryKey: sessionsKey, queryFn: authService.getSessions })
  // Shared by both mutations. It needs t for the words, so it is made inside the component.
  const onError = (failure: unknown) =>
    void showToast({ type: 'error', message: mapAuthErrorMessage(failure, t) })
  // Takes the id of the session from the button that was pressed.
  const end = useMutation({ mutationFn: revokeSession, invalidateQueries: [sessionsKey], onError })
  const endOthers = useMutation({
    // Wrapped so that revokeOtherSessions gets no arguments from the mutation.
    mutationFn: () => revokeOtherSessions(),
    invalidateQueries: [sessionsKey],
    onError,
  })
  // Empty while the list loads and when this device is the only one, which hides "End all others".
  // Of three sessions with one current, two remain and the button shows.
  const others = sessions?.filter(({ isCurrent }) => !isCurrent) ?? []

  return (
    <AccountCard
      id="sessions"
      title={t('account.sessions.title', 'Sessions')}
      text={isError ? mapAuthErrorMessage(error, t) : undefined}
      action={
        others.length > 0 && (
          <Button icon={LogOut} busy={endOthers.isLoading} onClick={() => endOthers.mutate()}>
            {t('account.sessions.endOthers', 'End all others')}
          </Button>
        )
      }
    >
      {sessions?.map(({ id, isMobile, deviceInfo, browserInfo, lastActiveAt, isCurrent }) => (
        <AccountRow
          key={id}
          icon={isMobile ? Smartphone : Laptop}
          title={
            [deviceInfo, browserInfo].filter(Boolean).join(', ') ||
            t('account.sessions.unknown', 'Unknown device')
          }
          text={!isCurrent && lastActiveAt ? ageText(t, lastActiveAt) : undefined}
        >
          {isCurrent ? (
            <small className="muted">{t('account.sessions.current', 'This device')}</small>
          ) : (
            <Button variant="quiet" onClick={() => end.mutate(id)}>
              {t('account.sessions.end', 'End')}
            </Button>
          )}
        </AccountRow>
      ))}
    </AccountCard>
  )
}
