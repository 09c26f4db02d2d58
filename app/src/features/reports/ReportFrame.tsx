import { BookOpenCheck, FileDown } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '@/i18n'
import { Button, ButtonLink, Menu, PageHeader, Segmented } from '@/shared/components'
import { GermanRulesNotice } from '@/shared/components/GermanRulesNotice'
import type { MenuEntry } from '@/shared/components/Menu'
import { MissingRates } from '@/shared/components/MissingRates'
import { MoreMenu } from '@/shared/components/MoreMenu'
import { useHasPage } from '@/shared/contexts/registries'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { ReportYear } from './PeriodFields'
import type { ReportKind, ReportPlace } from './useReportPlace'
import './ReportFrame.css'

interface ReportFrameProps {
  place: ReportPlace
  /** The choice of the part of the year that the report is about. */
  period?: ReactNode
  /** Other files than the one of the blue button. */
  files: readonly MenuEntry[]
  children: ReactNode
}

/** What all reports have above them: which one it is, its period and its files. */
export function ReportFrame({ place, period, files, children }: ReportFrameProps) {
  const { t } = useTranslation()
  const hasStatement = useHasPage('/accounting/annual-statement')
  const isWide = useMediaQuery('(min-width: 1024px)')
  const names: Record<ReportKind, string> = {
    euer: 'EÜR',
    ustva: t('reports.vatReturn', 'VAT return'),
    zm: t('reports.zm.short', 'EC sales'),
    datev: 'DATEV',
  }
  const menu = isWide ? (
    <Menu trigger={<Button icon={FileDown}>{t('reports.files', 'Export')}</Button>} items={files} />
  ) : (
    <MoreMenu label={t('ui.list.more', 'More actions')} items={files} />
  )
  return (
    <>
      <PageHeader
        tour="tax-reports"
        title={t('navigation.pages.reports', 'Reports')}
        year={<ReportYear place={place} />}
        actions={isWide && files.length > 0 && menu}
      />
      {!isWide && files.length > 0 && <TopLineActions>{menu}</TopLineActions>}
      <div className="reports-tools">
        <Segmented
          label={t('reports.which', 'Report')}
          value={place.report}
          onChange={place.setReport}
          segments={place.reports.map((value) => ({ value, label: names[value] }))}
        />
        {period}
        {place.isBilanz && hasStatement && (
          <ButtonLink icon={BookOpenCheck} to="/accounting/annual-statement">
            {t('reports.statement', 'Annual Statement')}
          </ButtonLink>
        )}
      </div>
      <GermanRulesNotice className="reports-notice">
        {t(
          'reports.germanRules',
          'These reports follow German tax law and its forms. Your business is in another country: declare there with the forms of your own tax office.',
        )}
      </GermanRulesNotice>
      <MissingRates className="reports-notice" />
      {children}
    </>
  )
}
