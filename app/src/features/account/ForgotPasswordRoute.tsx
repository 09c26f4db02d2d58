import { type FormEvent, useState } from 'react'
import { Link } from 'react-router'
import { authService } from '@/data/auth/authService'
import { getCaptchaToken } from '@/data/auth/captcha'
import { useTranslation } from '@/i18n'
import { Button, Notice } from '@/shared/components'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { AccountPage } from './components/AccountPage'
import { EmailField } from './components/EmailField'
import { MailSent } from './components/MailSent'
import { useAccountAction } from './hooks/useAccountAction'
import { useReturnPath } from './hooks/useReturnPath'

export default function ForgotPasswordRoute() {
  const { t } = useTranslation()
  const { from, linkTo } = useReturnPath()
  const offline = useOfflineReason()
  const [email, setEmail] = useState('')
  const [isSent, setIsSent] = useState(false)
  const { isBusy, error, setError, run } = useAccountAction()

  const handleSubmit = async (event: FormEvent) => {
    event.preventDefault()
    if (!/\S+@\S+/.test(email)) return setError(t('account.emailMissing', 'Enter your email address.'))
    const isDone = await run(async () =>
      authService.requestPasswordReset(email, { captchaToken: await getCaptchaToken(), from }),
    )
    if (isDone) setIsSent(true)
  }

  if (isSent) {
    return (
      <MailSent
        text={t(
          'account.forgot.sent',
          'If {email} has an account, a mail with a link to a new password is on its way there.',
          { email: email.trim() },
        )}
      />
    )
  }
  return (
    <AccountPage
      title={t('account.forgot.title', 'Choose a new password')}
      text={t('account.forgot.text', 'You get a link by mail.')}
      showsDeviceData
    >
      <form noValidate onSubmit={(event) => void handleSubmit(event)}>
        {error && <Notice tone="error">{error}</Notice>}
        <EmailField value={email} onChange={setEmail} />
        <Button type="submit" variant="primary" busy={isBusy} disabledReason={offline}>
          {t('account.forgot.action', 'Send the link')}
        </Button>
      </form>
      <p className="center">
        <Link to={linkTo('/signin')} className="link">
          {t('account.backToSignIn', 'Back to sign-in')}
        </Link>
      </p>
    </AccountPage>
  )
}
