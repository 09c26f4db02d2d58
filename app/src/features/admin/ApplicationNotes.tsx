import type { CrashReport } from '@/data/crash-reports'
import { useTranslation } from '@/i18n'
import { Fold } from '@/shared/components/Fold'
import { formatDateTime } from '@/shared/utils/dates'

/** What the application had noted before somebody reported a fault. */
export function ApplicationNotes({ notes }: { notes: CrashReport['recent_reports'] }) {
  const { t } = useTranslation()
  if (!notes.length) return null
  return (
    <section>
      <Fold title={t('admin.reports.notes', 'Notes of the application ({count})', { count: notes.length })}>
        <ol>
          {notes.map(({ ts, lvl, msg, src, err }) => (
            <li key={`${ts} ${msg}`}>
              <small className="muted">{[formatDateTime(ts), lvl, src].filter(Boolean).join(', ')}</small>
              <span>{[msg, err].filter(Boolean).join(': ')}</span>
            </li>
          ))}
        </ol>
      </Fold>
    </section>
  )
}
