import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { PageHeader, PullToRefresh, SeoHead } from '@/shared/components'
import './SettingsAccountingRoute.css'

interface SettingsAccountingRouteProps {
  title: string
  /** The page is a long list, which has a head of its own. */
  isList?: boolean
  tour?: string | undefined
  children: ReactNode
}

/** The frame of each page of the accounting settings. */
export function SettingsAccountingRoute({
  title,
  isList = false,
  tour,
  children,
}: SettingsAccountingRouteProps) {
  const { t } = useTranslation()
  return (
    <div className={isList ? 'accounting-settings is-list' : 'accounting-settings'}>
      <SeoHead title={title} />
      {!isList && <PageHeader tour={tour} title={title} />}
      <PullToRefresh t={t} ariaLabel={t('pullToRefresh.accounting', 'Pull to sync accounting')}>
        {isList ? children : <div className="cards">{children}</div>}
      </PullToRefresh>
    </div>
  )
}
