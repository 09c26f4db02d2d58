import { useState } from 'react'
import type { ShootDayBrief } from '@/data/records/project-sections/shootDayBriefs'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { formatPeriodInWords } from '@/shared/utils/dates'
import '../list/SheetList.css'
import '../list/SheetRow.css'

interface BriefListProps {
  briefs: readonly ShootDayBrief[]
  /** The day that people work on. */
  today: string
  onOpen: (id: string) => void
}

/** The next days; all others would push the call sheets off the screen. */
const shownAtFirst = 3

/** The day briefs of a project: what comes stands above what is over. */
export function BriefList({ briefs, today, onOpen }: BriefListProps) {
  const { t, locale } = useTranslation()
  const sorted = briefs.toSorted((a, b) => (a.date < b.date ? -1 : 1))
  const [isWhole, setIsWhole] = useState(false)
  const inOrder = [
    ...sorted.filter(({ date }) => date >= today),
    ...sorted.filter(({ date }) => date < today).toReversed(),
  ]
  const title = t('callSheets.brief.listTitle', 'Day briefs')
  return (
    <section className="ui-card sheet-list" aria-label={title}>
      <h3 className="muted">{title}</h3>
      <ul>
        {inOrder
          .slice(0, isWhole ? undefined : shownAtFirst)
          .map(({ id, date, title: name, locations, crewCall }) => (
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
      {!isWhole && inOrder.length > shownAtFirst && (
        <Button variant="quiet" onClick={() => setIsWhole(true)}>
          {t('callSheets.brief.all', 'Show all {count}', { count: inOrder.length })}
        </Button>
      )}
    </section>
  )
}
