import type { ReactNode } from 'react'
import { useQuery } from '@/core/query'
import { useAuthState } from '@/data/auth'
import { isAdministrator } from '@/data/auth/isAdministrator'
import { useTranslation } from '@/i18n'
import { ButtonLink, EmptyState, SeoHead, Skeleton } from '@/shared/components'
import { AnswerFailed } from './AnswerFailed'

interface AdminGateProps {
  title: string
  children: ReactNode
}

/** A page for those who run this installation. The server answers nobody else, whatever a browser shows. */
export function AdminGate({ title, children }: AdminGateProps) {
  const { t } = useTranslation()
  const { status, user, isKnown } = useAuthState()
  const isSignedIn = status === 'signedIn'
  const { data, isError, refetch } = useQuery({
    queryKey: ['is-administrator', user?.uid],
    queryFn: isAdministrator,
    enabled: isSignedIn,
  })
  const isRefused = (isKnown && !isSignedIn) || data === false
  return (
    <>
      <SeoHead title={title} noindex />
      {data ? (
        children
      ) : isRefused ? (
        <EmptyState
          illustration="search"
          title={t('admin.closed', 'This page is for administrators')}
          description={t(
            'admin.closedText',
            'Whoever runs this installation names them in its settings, by the address of their account.',
          )}
        >
          {!isSignedIn && <ButtonLink to="/signin">{t('help.tour.signIn', 'Sign in')}</ButtonLink>}
        </EmptyState>
      ) : isError ? (
        <AnswerFailed onRetry={refetch} />
      ) : (
        <Skeleton className="m-4" lines={8} />
      )}
    </>
  )
}
