import type { ComponentProps } from 'react'
import { useLocation, useNavigate } from 'react-router'
import { useTranslation } from '@/i18n'
import { Button } from './Button'

/** Leads to the form for signing in, and from there back to this page. */
export function SignInButton(look: Pick<ComponentProps<typeof Button>, 'variant' | 'size'>) {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { pathname, search } = useLocation()
  return (
    <Button {...look} onClick={() => void navigate(`/signin?from=${encodeURIComponent(pathname + search)}`)}>
      {t('account.signIn.title', 'Sign in')}
    </Button>
  )
}
