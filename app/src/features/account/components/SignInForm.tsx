import { type FormEvent, type ReactNode, type Ref, useState } from 'react'
import { authService } from '@/data/auth/authService'
import { getCaptchaToken } from '@/data/auth/captcha'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, Notice } from '@/shared/components'
import { PasswordField } from '@/shared/components/PasswordField'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { useAccountAction } from '../hooks/useAccountAction'
import { EmailField } from './EmailField'

interface SignInFormProps {
  /** The address of somebody who has to sign in again; the field can't be changed then. */
  email?: string | undefined
  /** Leads people on who have forgotten their password. */
  forgotten: ReactNode
  onSignedIn: () => void
  passwordRef?: Ref<HTMLInputElement>
}

export function SignInForm({ email: knownEmail, forgotten, onSignedIn, passwordRef }: SignInFormProps) {
  const { t } = useTranslation()
  const offline = useOfflineReason()
  const [email, setEmail] = useState(knownEmail ?? '')
  const [password, setPassword] = useState('')
  const [isRemembered, setIsRemembered] = useState(true)
  const { isBusy, error, setError, run } = useAccountAction()

  const handleSubmit = async (event: FormEvent) => {
    event.preventDefault()
    if (!email.includes('@') || !password)
      return setError(t('account.signIn.incomplete', 'Enter your email address and your password.'))
    const isDone = await run(async () =>
      authService.signIn(email, password, await getCaptchaToken(), isRemembered),
    )
    if (isDone) onSignedIn()
  }

  return (
    <form noValidate onSubmit={(event) => void handleSubmit(event)}>
      {error && <Notice tone="error">{error}</Notice>}
      <EmailField value={email} onChange={setEmail} readOnly={Boolean(knownEmail)} />
      <PasswordField
        {...(passwordRef && { ref: passwordRef })}
        label={t('account.password.label', 'Password')}
        labelEnd={forgotten}
        value={password}
        onChange={setPassword}
      />
      <Checkbox checked={isRemembered} onChange={setIsRemembered}>
        {t('account.signIn.remember', 'Stay signed in on this device')}
      </Checkbox>
      <Button type="submit" variant="primary" busy={isBusy} disabledReason={offline}>
        {t('account.signIn.title', 'Sign in')}
      </Button>
    </form>
  )
}
