/*
 * Renders one link whose target and wording follow the state of the sign-in: the account section
 * of the settings, or the sign-in page with the current place attached as `from`.
 */
import { CircleUser } from 'lucide-react'
import { Link, useLocation } from 'react-router'
import { useTranslation } from '@/i18n'
import { useAuthContext } from '@/shared/contexts/appContexts'

interface AccountLinkProps {
  className?: string
  iconSize: number
  /** Shows the icon without its word. */
  isRail?: boolean
  onClick?: () => void
}

/** To the account of whoever is signed in, else to the sign-in, which leads back here. */
export function AccountLink({ className, iconSize, isRail = false, onClick }: AccountLinkProps) {
  const { t } = useTranslation()
  const { pathname, search } = useLocation()
  const { user, status } = useAuthContext().auth
  // Someone who still owes the second factor counts as signed in here, whereas an expired session
  // leads to the sign-in with a wording of its own.
  const isSignedIn = status === 'signedIn' || status === 'mfaChallenge'
  const text = isSignedIn
    ? user?.displayName
    : status === 'expired'
      ? t('navigation.signInAgain', 'Sign in again')
      : t('navigation.pages.signIn', 'Sign In')
  // Encoded so that the query of the page stays inside this one parameter: `/projects/7?tab=gear`
  // becomes `?from=%2Fprojects%2F7%3Ftab%3Dgear`. The start page is left out, along with any query
  // it has.
  const from = pathname === '/' ? '' : `?from=${encodeURIComponent(pathname + search)}`
  return (
    <Link
      to={isSignedIn ? '/settings?section=account' : `/signin${from}`}
      className={className}
      aria-label={isRail ? text : undefined}
      title={isRail ? text : undefined}
      onClick={onClick}
    >
      <CircleUser size={iconSize} strokeWidth={1.75} />
      <span className="clip">{text}</span>
    </Link>
  )
}
