import { Camera, Plus } from 'lucide-react'
import { Suspense } from 'react'
import { useNavigate } from 'react-router'
import { chooseCompany, useCompanies } from '@/core/companies'
import { useTranslation } from '@/i18n'
import { ButtonLink, PageHeader, PullToRefresh, Select, SeoHead, Skeleton } from '@/shared/components'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { MonthCard } from './MonthCard'
import { NeedsYou } from './NeedsYou'
import { TileGrid } from './TileGrid'
import './AccountingRoute.css'

/** What waits for a person, how the month goes, and the way to every area of accounting. */
export default function AccountingRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  const { companies, activeCompanyId, isMultiCompanyEnabled } = useCompanies()
  const title = t('accounting.title', 'Accounting')
  usePageExport({
    next: {
      label: t('invoices.list.new', 'New invoice'),
      icon: Plus,
      run: () => void navigate('/accounting/invoices/new'),
    },
  })
  return (
    <PullToRefresh t={t} ariaLabel={t('pullToRefresh.accounting', 'Pull to sync accounting')}>
      <SeoHead title={title} noindex />
      <div className="accounting-hub">
        <PageHeader
          title={title}
          actions={
            <>
              {isMultiCompanyEnabled && (
                <Select
                  aria-label={t('accounting.company.choose', 'Whose books?')}
                  value={activeCompanyId}
                  options={companies
                    .filter(({ archivedAt }) => !archivedAt)
                    .map(({ id, name }) => ({ value: id, label: name ?? '' }))}
                  onChange={chooseCompany}
                />
              )}
              <ButtonLink icon={Camera} to="/accounting/expenses/scan">
                {t('expenses.list.scan', 'Scan receipt')}
              </ButtonLink>
            </>
          }
        />
        <div className="hub-top">
          <NeedsYou />
          <Suspense fallback={<Skeleton className="ui-card hub-month" />}>
            <MonthCard />
          </Suspense>
        </div>
        <TileGrid />
      </div>
    </PullToRefresh>
  )
}
