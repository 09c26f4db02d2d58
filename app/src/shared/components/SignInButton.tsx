import type { ComponentProps } from 'react'
import { useTranslation } from '@/i18n'
import { useSignIn } from '@/shared/hooks/ui/useSignIn'
import { Button } from './Button'

/** Leads to the form for signing in, and from there back to this page. */
export function SignInButton(look: Pick<ComponentProps<typeof Button>, 'variant' | 'size'>) {
  const { t } = useTranslation()
  const signIn = useSignIn()
  return (
    <Button {...look} onClick={signIn}>
      {t('account.signIn.title', 'Sign in')}
    </Button>
  )
}
