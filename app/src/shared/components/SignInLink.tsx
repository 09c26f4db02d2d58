import type { ComponentProps } from 'react'
import { useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { ButtonLink } from './Button'

/** Leads to the form for signing in, and from there back to this page. */
export function SignInLink(look: Omit<ComponentProps<typeof ButtonLink>, 'to' | 'children'>) {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  return (
    <ButtonLink {...look} to={`/signin?from=${encodeURIComponent(pathname + search)}`}>
      {t('account.signIn.title', 'Sign in')}
    </ButtonLink>
  )
}
