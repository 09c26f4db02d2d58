import { useTranslation } from '@/i18n'
import { SeoHead } from '@/shared/components'
import { DatevReport } from './DatevReport'
import { EuerReport } from './EuerReport'
import { useReportPlace } from './useReportPlace'
import { useTaxBooks } from './useTaxBooks'
import { VatReport } from './VatReport'
import { ZmReport } from './ZmReport'
import './ReportFrame.css'

const reports = { euer: EuerReport, ustva: VatReport, zm: ZmReport, datev: DatevReport }

/** What the tax office and the tax adviser get, each figure with the receipts behind it. */
export default function ReportsRoute() {
  const { t } = useTranslation()
  const open = useTaxBooks()
  const place = useReportPlace({ ...open, vatLastYear: open.elster.priorYearVatLiability })
  const Report = reports[place.report]
  return (
    <div className="reports">
      <SeoHead title={t('navigation.pages.reports', 'Reports')} />
      <Report open={open} place={place} />
    </div>
  )
}
