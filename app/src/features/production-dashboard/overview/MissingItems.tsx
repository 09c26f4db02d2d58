import { useTranslation } from '@/i18n'
import { useMissingItems } from '@/shared/hooks/projects/useMissingItems'
import type { Project } from '@/types'
import { Widget } from '../Widget'

/** What did not come back after the shoot. */
export function MissingItems({ project }: { project: Project }) {
  const { t } = useTranslation()
  const missing = useMissingItems([project.id])
  return (
    <Widget title={t('dashboard.widgets.missingItems', 'Missing Items')}>
      {missing.length ? (
        <ul className="rows">
          {missing.map(({ rowId, name, houseName, dayCount }) => (
            <li key={rowId}>
              <span className="grow">
                {name}
                <small className="muted">{houseName}</small>
              </span>
              <span className="ui-badge tone-warning">
                {t('checklists.missing.day', 'Day {day}', { day: dayCount })}
              </span>
            </li>
          ))}
        </ul>
      ) : (
        <p className="muted">{t('productionDashboard.allBack', 'Nothing is missing.')}</p>
      )}
    </Widget>
  )
}
