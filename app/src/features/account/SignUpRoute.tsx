import { type FormEvent, useState } from 'react'
import { Link } from 'react-router'
import { useQuery } from '@/core/query'
import { authService } from '@/data/auth/authService'
import { getCaptchaToken } from '@/data/auth/captcha'
import { type ConsentType, describeConsent } from '@/data/auth/consents'
import { loadBackendConfig } from '@/data/backendClient'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Notice } from '@/shared/components'
import { PasswordField } from '@/shared/components/PasswordField'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { AccountPage } from './components/AccountPage'
import { EmailField } from './components/EmailField'
import { MailSent } from './components/MailSent'
import { useAccountAction } from './hooks/useAccountAction'
import { useConsentTexts } from './hooks/useConsentTexts'
import { useLeaveWhenSignedIn } from './hooks/useLeaveWhenSignedIn'
import { useReturnPath } from './hooks/useReturnPath'

const shortestPassword = 8

export default function SignUpRoute() {
  const { t, locale } = useTranslation()
  const { from, linkTo } = useReturnPath()
  useLeaveWhenSignedIn(from)
  const offline = useOfflineReason()
  const texts = useConsentTexts()
  const { data: isClosed } = useQuery({
    queryKey: 'closes-sign-up',
    queryFn: async () => (await loadBackendConfig())?.closesSignUp === true,
    refetchInterval: 5000, // A server that has just started answers late. Once it has, nothing is sent any more.
  })
  const [email, setEmail] = useState('')
  const [password, setPassword] = useState('')
  const [agreed, setAgreed] = useState<Partial<Record<ConsentType, boolean>>>({})
  const [isSent, setIsSent] = useState(false)
  const { isBusy, error, setError, run } = useAccountAction()

  const handleSubmit = async (event: FormEvent) => {
    event.preventDefault()
    if (!/\S+@\S+/.test(email)) return setError(t('account.emailMissing', 'Enter your email address.'))
    if (password.length < shortestPassword)
      return setError(t('account.password.tooShort', 'Take a password with 8 characters or more.'))
    const isDone = await run(async () => {
      const given = (['terms', 'cloud_sync', 'marketing'] as const).filter((type) => agreed[type])
      const consents = await Promise.all(
        given.map((type) => describeConsent(type, texts[type].words, locale)),
      )
      await authService.signUp({
        email,
        password,
        locale,
        consents,
        captchaToken: await getCaptchaToken(),
        from,
      })
    })
    if (isDone) setIsSent(true)
  }

  if (isSent) {
    const address = { email: email.trim() }
    const sent = isClosed
      ? t('account.signUp.sentIfInvited', 'If {email} was invited, a mail is on its way there.', address)
      : t('account.mailSent.text', 'A mail is on its way to {email}.', address)
    const next = t(
      'account.signUp.sent',
      'Open the link in it to begin. On another device you choose a password there.',
    )
    return <MailSent text={`${sent} ${next}`} />
  }
  const box = (type: ConsentType, note?: string) => (
    <Checkbox checked={Boolean(agreed[type])} onChange={(isOn) => setAgreed({ ...agreed, [type]: isOn })}>
      <span>
        {texts[type].shown} {note && <small className="muted">{note}</small>}
      </span>
    </Checkbox>
  )
  const missing = !agreed.terms
    ? t('account.signUp.needsTerms', 'An account needs your agreement to the terms.')
    : !agreed.cloud_sync
      ? t(
          'account.signUp.needsSync',
          'Cloud sync needs your consent. Without it, keep working on this device.',
        )
      : null

  return (
    <AccountPage title={t('account.signUp.title', 'Create an account')} showsDeviceData>
      <form noValidate onSubmit={(event) => void handleSubmit(event)}>
        {error && <Notice tone="error">{error}</Notice>}
        {isClosed && (
          <Notice>
            {t(
              'account.signUp.closed',
              'Only people who were invited to a project can create an account here. Use the address that the invitation went to.',
            )}
          </Notice>
        )}
        <EmailField value={email} onChange={setEmail} />
        <PasswordField
          kind="new"
          label={t('account.password.label', 'Password')}
          hint={t('account.password.rule', '8 characters or more')}
          value={password}
          onChange={setPassword}
        />
        <div className="consents">
          {box('terms')}
          {box('cloud_sync')}
          {box('marketing', t('account.optional', 'optional'))}
        </div>
        <Button type="submit" variant="primary" busy={isBusy} disabledReason={missing ?? offline}>
          {t('account.signUp.action', 'Create account')}
        </Button>
        <p className="center reason">{missing}</p>
      </form>
      <p className="center">
        {t('account.signUp.known', 'Have an account?')}{' '}
        <Link to={linkTo('/signin')} className="link">
          {t('account.signIn.title', 'Sign in')}
        </Link>
      </p>
    </AccountPage>
  )
}
