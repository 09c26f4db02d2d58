import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { PageHeader, PullToRefresh, SeoHead } from '@/shared/components'
import './SettingsAccountingRoute.css'

/** The frame of each page of the accounting settings. */
export function SettingsAccountingRoute({ title, children }: { title: string; children: ReactNode }) {
  const { t } = useTranslation()
  return (
    <div className="accounting-settings">
      <SeoHead title={title} />
      <PageHeader title={title} />
      <PullToRefresh t={t} ariaLabel={t('pullToRefresh.accounting', 'Pull to sync accounting')}>
        <div className="cards">{children}</div>
      </PullToRefresh>
    </div>
  )
}
