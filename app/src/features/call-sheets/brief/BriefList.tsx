import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { useTranslation } from '@/i18n'
import { useToday } from '@/shared/hooks/ui/useToday'
import { formatPeriodInWords } from '@/shared/utils/dates'
import '../list/SheetList.css'
import '../list/SheetRow.css'

interface BriefListProps {
  briefs: readonly ShootDayBrief[]
  onOpen: (id: string) => void
}

/** The day briefs of a project: what comes stands above what is over. */
export function BriefList({ briefs, onOpen }: BriefListProps) {
  const { t, locale } = useTranslation()
  const today = useToday()
  const sorted = briefs.toSorted((a, b) => (a.date < b.date ? -1 : 1))
  const title = t('callSheets.brief.listTitle', 'Day briefs')
  return (
    <section className="ui-card sheet-list" aria-label={title}>
      <h3 className="muted">{title}</h3>
      <ul>
        {[
          ...sorted.filter(({ date }) => date >= today),
          ...sorted.filter(({ date }) => date < today).toReversed(),
        ].map(({ id, date, title: name, locations, crewCall }) => (
          <li key={id} className="sheet-list-row is-brief">
            <button type="button" className="open" onClick={() => onOpen(id)}>
              <span className="when">
                <b>{formatPeriodInWords(date, date, locale)}</b>
              </span>
              <span className="what">
                <b className="clip">{name || t('callSheets.brief.one', 'Day brief')}</b>
                <small className="muted clip">{locations[0]?.name || locations[0]?.address}</small>
              </span>
              <span className="call">{crewCall || '--:--'}</span>
            </button>
          </li>
        ))}
      </ul>
    </section>
  )
}
