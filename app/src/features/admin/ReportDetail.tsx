import type { ReceivedReport } from '@/data/bug-reports/services/receivedReports'
import { useTranslation } from '@/i18n'
import { DeleteButton } from '@/shared/components'
import { Facts } from '@/shared/components/Facts'
import { DetailHead } from '@/shared/components/ListPage'
import { formatDateTime } from '@/shared/utils/dates'
import { ApplicationNotes } from './ApplicationNotes'
import { reportKindWord } from './reportKindWord'
import './ReportDetail.css'

interface ReportDetailProps {
  report: ReceivedReport
  onClose: () => void
  onDelete: () => void
}

/** A report with its pictures, its notes and the facts about the device. */
export function ReportDetail({ report, onClose, onDelete }: ReportDetailProps) {
  const { t } = useTranslation()
  const { subject, description, steps_to_reproduce: steps, screenshot_count: pictures } = report
  const { timestamp: _, ...info } = report.system_info
  return (
    <>
      <DetailHead onClose={onClose}>
        <h2 className="grow">{subject}</h2>
        <DeleteButton label={t('admin.reports.delete', 'Delete report')} onDelete={onDelete} />
      </DetailHead>
      <div className="ui-detail-body admin-report">
        <div className="tags secondary">
          {reportKindWord(t, report.kind)}, {formatDateTime(report.created_at)}
        </div>
        <section>
          <p>{description}</p>
          {steps && (
            <>
              <h3>{t('admin.reports.steps', 'Before that')}</h3>
              <p>{steps}</p>
            </>
          )}
          {pictures > 0 && (
            <p className="muted">
              {t('admin.reports.pictures', 'Pictures, which went to support by mail: {count}', {
                count: pictures,
              })}
            </p>
          )}
        </section>
        <section>
          <Facts>
            {Object.entries(info).map(([name, value]) => (
              <li key={name}>
                <span className="muted">{name.replaceAll('_', ' ')}</span>
                <span>{String(value)}</span>
              </li>
            ))}
          </Facts>
        </section>
        <ApplicationNotes notes={report.recent_reports} />
      </div>
    </>
  )
}
