import { FileDown } from 'lucide-react'
import { useResolvedAccountingProfile } from '@/core/companies'
import { useTranslation } from '@/i18n'
import { Button, Menu } from '@/shared/components'
import { MoreMenu } from '@/shared/components/MoreMenu'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { StatementFile } from './useStatementExport'

/** All that the tax adviser may want of a year. */
export function ExportMenu({ onExport }: { onExport: (file: StatementFile) => unknown }) {
  const { t } = useTranslation()
  const isWide = useMediaQuery('(min-width: 1024px)')
  const { beraterNr, mandantNr } = useResolvedAccountingProfile()?.preferences.datevConfig ?? {}
  const hasNumbers = beraterNr && mandantNr
  const label = t('ledger.export.title', 'Export')
  const names: Record<StatementFile, string> = {
    bilanz: t('ledger.export.bilanz', 'Bilanz (PDF)'),
    guv: t('ledger.export.guv', 'Gewinn- und Verlustrechnung (PDF)'),
    susa: t('ledger.export.susa', 'Summen- und Saldenliste (PDF)'),
    journalCsv: t('ledger.export.journalCsv', 'Journal (CSV)'),
    susaCsv: t('ledger.export.susaCsv', 'Summen- und Saldenliste (CSV)'),
    datev: t('ledger.export.datev', 'Bookings for DATEV'),
    eBilanz: t('ledger.export.eBilanz', 'Data for the E-Bilanz'),
  }
  const items = Object.entries(names).map(([file, name]) => ({
    label: name,
    ...(file === 'datev' &&
      !hasNumbers && {
        disabledReason: t(
          'ledger.export.datevNumbers',
          'DATEV refuses a file without the numbers of adviser and client. Enter them in the reports.',
        ),
      }),
    onSelect: () => void onExport(file as StatementFile),
  }))
  if (isWide) return <Menu trigger={<Button icon={FileDown}>{label}</Button>} items={items} />
  return (
    <TopLineActions>
      <MoreMenu label={label} items={items} />
    </TopLineActions>
  )
}
