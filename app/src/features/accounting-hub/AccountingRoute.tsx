/*
 * Lays out the start page of accounting: what needs attention, the month and the tiles, below a
 * header with the company choice and the way to scan a receipt. MonthCard has a Suspense boundary
 * of its own, so while it waits a placeholder takes its place and the rest of the page stays
 * visible. The page also hands "New invoice" to usePageExport as its next step.
 */
import { Camera, Plus } from 'lucide-react'
import { Suspense } from 'react'
import { useNavigate } from 'react-router'
import { chooseCompany, useCompanies } from '@/core/companies'
import { useTranslation } from '@/i18n'
import {
  ButtonLink,
  IconButton,
  PageHeader,
  PullToRefresh,
  Select,
  SeoHead,
  Skeleton,
} from '@/shared/components'
import { TopLineActions } from '@/shared/contexts/topLine'
import { usePageExport } from '@/shared/hooks/documents/usePageExport'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { MonthCard } from './MonthCard'
import { NeedsYou } from './NeedsYou'
import { TileGrid } from './TileGrid'
import './AccountingRoute.css'

/**
 * Used by the icon on phones and by the link on wider screens, so both lead to the same page.
 */
const scanAddress = '/accounting/expenses/scan'

/** What waits for a person, how the month goes, and the way to every area of accounting. */
export default function AccountingRoute() {
  const { t } = useTranslation()
  const navigate = useNavigate()
  // The choice of company appears only if several are enabled. Archived ones are left out of its
  // options, and a company without a name gets an empty label.
  const { companies, activeCompanyId, isMultiCompanyEnabled } = useCompanies()
  // Decides where scanning sits: in the top line on a phone, otherwise in the page header, so it
  // never shows twice.
  const isPhone = useMediaQuery('(max-width: 767px)')
  const title = t('accounting.title', 'Accounting')
  const scan = t('expenses.list.scan', 'Scan receipt')
  usePageExport({
    next: {
      label: t('invoices.list.new', 'New invoice'),
      icon: Plus,
      // navigate may return a promise; void drops it, so run returns nothing.
      run: () => void navigate('/accounting/invoices/new'),
    },
  })
  return (
    <PullToRefresh t={t} ariaLabel={t('pullToRefresh.accounting', 'Pull to sync accounting')}>
      <SeoHead title={title} noindex />
      {isPhone && (
        <TopLineActions>
          <IconButton icon={Camera} label={scan} onClick={() => void navigate(scanAddress)} />
        </TopLineActions>
      )}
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
              {!isPhone && (
                <ButtonLink icon={Camera} to={scanAddress}>
                  {scan}
                </ButtonLink>
              )}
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
