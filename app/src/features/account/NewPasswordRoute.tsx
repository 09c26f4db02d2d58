import { type FormEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { Navigate, useLocation, useNavigate, useSearchParams } from 'react-router'
import { useQuery } from '@/core/query'
import { useAuthState } from '@/data/auth'
import { changePassword } from '@/data/auth/changePassword'
import { describeConsent, readConsents, recordConsent } from '@/data/auth/consents'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Notice } from '@/shared/components'
import { PasswordField } from '@/shared/components/PasswordField'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'
import { AccountPage } from './components/AccountPage'
import { useAccountAction } from './hooks/useAccountAction'
import { useConsentTexts } from './hooks/useConsentTexts'
import { useReturnPath } from './hooks/useReturnPath'

/** After the link of a forgotten password, which stands in for the old one. */
export default function NewPasswordRoute() {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const { from } = useReturnPath()
  const [parameters] = useSearchParams()
  const { status, user, isKnown } = useAuthState()
  const [password, setPassword] = useState('')
  const { isBusy, error, setError, run } = useAccountAction()
  const { terms } = useConsentTexts()
  const [hasAgreed, setHasAgreed] = useState(false)
  // Only its owner agrees for an account, and whoever began the sign-up may have been somebody else.
  const { data: needsTerms, isLoading } = useQuery({
    queryKey: ['needs-terms', user?.uid],
    queryFn: async () => Boolean(user && !(await readConsents(user.uid)).terms),
  })

  const { pathname, search } = useLocation()
  const isSaved = useRef(false)
  /** Whoever goes on without a password is signed in here, and gets in nowhere else. */
  const warnOnLeaving = useEffectEvent(() => {
    if (isSaved.current || status !== 'signedIn' || !parameters.has('signedUp')) return
    showToast({
      type: 'warning',
      persist: true,
      message: t(
        'account.forgot.noneYet',
        'Your account has no password yet. Without one you can’t sign in on another device.',
      ),
      action: {
        label: t('account.forgot.choose', 'Choose one'),
        onClick: () => eventBus.publish('page:open', { to: pathname + search }),
      },
    })
  })
  useEffect(() => () => warnOnLeaving(), [])

  const handleSubmit = async (event: FormEvent) => {
    event.preventDefault()
    if (password.length < 8)
      return setError(t('account.password.tooShort', 'Take a password with 8 characters or more.'))
    const isDone = await run(async () => {
      if (needsTerms) await recordConsent(await describeConsent('terms', terms.words, locale))
      await changePassword({ oldPassword: null, newPassword: password })
    })
    if (!isDone) return
    isSaved.current = true
    showToast({
      type: 'success',
      message: t('account.password.changed', 'Password changed. Your other devices are signed out.'),
    })
    void navigate(from, { replace: true })
  }

  if (isKnown && (status === 'signedOut' || status === 'expired')) return <Navigate to="/signin" replace />
  return (
    <AccountPage title={t('account.forgot.title', 'Choose a new password')} text={user?.email}>
      <form noValidate onSubmit={(event) => void handleSubmit(event)}>
        {parameters.has('signedUp') && (
          <Notice>
            {t(
              'account.forgot.signedUpElsewhere',
              'The sign-up began on another device, maybe by somebody else. So its password doesn’t count: choose yours here.',
            )}
          </Notice>
        )}
        {error && <Notice tone="error">{error}</Notice>}
        {/* Tells password managers whose password this is. */}
        <input type="hidden" autoComplete="username" value={user?.email ?? ''} readOnly />
        <PasswordField
          kind="new"
          label={t('account.password.new', 'New password')}
          hint={t('account.password.rule', '8 characters or more')}
          value={password}
          onChange={setPassword}
        />
        {needsTerms && (
          <Checkbox checked={hasAgreed} onChange={setHasAgreed}>
            <span>{terms.shown}</span>
          </Checkbox>
        )}
        <Button
          type="submit"
          variant="primary"
          busy={isBusy || isLoading}
          disabledReason={
            needsTerms && !hasAgreed
              ? t('account.signUp.needsTerms', 'An account needs your agreement to the terms.')
              : undefined
          }
        >
          {t('account.password.save', 'Save password')}
        </Button>
      </form>
    </AccountPage>
  )
}
