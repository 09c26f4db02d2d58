import { type FormEvent, useEffect, useEffectEvent, useRef, useState } from 'react'
import { Navigate, useLocation, useNavigate, useSearchParams } from 'react-router'
import { useQuery } from '@/core/query'
import { useAuthState } from '@/data/auth'
import { mapAuthErrorMessage } from '@/data/auth/authMessages'
import { choosePassword, readPasswordOwner } from '@/data/auth/choosePassword'
import { describeConsent } from '@/data/auth/consents'
import { type Translate, useTranslation } from '@/i18n'
import { Button, ButtonLink, Checkbox, Notice } from '@/shared/components'
import { PasswordField } from '@/shared/components/PasswordField'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'
import { AccountPage } from './components/AccountPage'
import { useAccountAction } from './hooks/useAccountAction'
import { useConsentTexts } from './hooks/useConsentTexts'
import { useReturnPath } from './hooks/useReturnPath'

/** A link lets somebody choose a password for an hour, unless another one was chosen elsewhere meanwhile. */
const overCodes: readonly unknown[] = [
  'reauthentication_needed',
  'refresh_token_not_found',
  'refresh_token_already_used',
  'session_not_found',
]
const sayRefusal = (error: unknown, t: Translate) =>
  overCodes.includes((error as { code?: unknown }).code)
    ? t('account.errors.linkUsed', 'This link was used or has expired. Ask for a new mail.')
    : mapAuthErrorMessage(error, t)

/** After the link of a forgotten password, which stands in for the old one, or of a sign-up that began elsewhere. */
export default function NewPasswordRoute() {
  const { t, locale } = useTranslation()
  const navigate = useNavigate()
  const { from, linkTo } = useReturnPath()
  const [parameters] = useSearchParams()
  const { pathname, search, key } = useLocation()
  const [password, setPassword] = useState('')
  const { isBusy, error, setError, run } = useAccountAction()
  const { terms } = useConsentTexts()
  const [hasAgreed, setHasAgreed] = useState(false)
  const { status } = useAuthState() // Before the second factor nobody reads what was agreed to.
  const {
    data: owner,
    isLoading,
    error: refusal,
  } = useQuery({ queryKey: ['password-owner', key, status], queryFn: readPasswordOwner })
  const needsTerms = owner?.needsTerms

  const isSaved = useRef(false)
  const remindOnLeaving = useEffectEvent(() => {
    if (isSaved.current || !owner?.isWaiting) return
    showToast({
      type: 'warning',
      persist: true,
      message: t(
        'account.forgot.waits',
        'The link from your mail signs you in once you have chosen a password.',
      ),
      action: {
        label: t('account.forgot.choose', 'Choose one'),
        onClick: () => eventBus.publish('page:open', { to: pathname + search }),
      },
    })
  })
  useEffect(() => () => remindOnLeaving(), [])

  const handleSubmit = async (event: FormEvent) => {
    event.preventDefault()
    if (password.length < 8)
      return setError(t('account.password.tooShort', 'Take a password with 8 characters or more.'))
    const isDone = await run(
      async () =>
        choosePassword(password, needsTerms ? await describeConsent('terms', terms.words, locale) : null),
      sayRefusal,
    )
    if (!isDone) return
    isSaved.current = true
    showToast({
      type: 'success',
      // Who has yet to agree to the terms never had a password here, nor another device.
      message: needsTerms
        ? t('account.password.saved', 'Password saved.')
        : t('account.password.changed', 'Password changed. Your other devices are signed out.'),
    })
    void navigate(from, { replace: true })
  }

  if (owner === null) return <Navigate to="/signin" replace />
  if (refusal) {
    return (
      <AccountPage title={t('account.forgot.title', 'Choose a new password')}>
        <Notice tone="error">{sayRefusal(refusal, t)}</Notice>
        <ButtonLink to={linkTo('/forgot-password')} variant="primary">
          {t('account.signIn.forgot', 'Forgot it?')}
        </ButtonLink>
      </AccountPage>
    )
  }
  return (
    <AccountPage title={t('account.forgot.title', 'Choose a new password')} text={owner?.email}>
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
        <input type="hidden" autoComplete="username" value={owner?.email ?? ''} readOnly />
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
