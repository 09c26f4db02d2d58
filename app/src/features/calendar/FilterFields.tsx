import { calendarColorOf, entryKinds } from '@/data/calendar'
import { useTranslation } from '@/i18n'
import { Button, Checkbox } from '@/shared/components'
import type { Project } from '@/types'
import { inColor } from './inColor'
import { kindLabel } from './kindLabel'
import { type CalendarFilter, isFiltering, showAll } from './useCalendarEntries'
import './FilterFields.css'

interface FilterFieldsProps {
  filter: CalendarFilter
  setFilter: (filter: CalendarFilter) => void
  projects: readonly Project[]
}

const withOrWithout = <T,>(list: readonly T[], entry: T, isIn: boolean): T[] =>
  isIn ? [...list, entry] : list.filter((other) => other !== entry)

/** What the calendar shows: kinds of events and, where some are chosen, only these projects. */
export function FilterFields({ filter, setFilter, projects }: FilterFieldsProps) {
  const { t } = useTranslation()
  const { hiddenKinds, projectIds, hidesHours = false, showsItems = false } = filter
  return (
    <div className="cal-filter">
      <fieldset>
        <legend>{t('calendar.filter.kinds', 'Show')}</legend>
        {entryKinds.map((kind) => (
          <Checkbox
            key={kind}
            checked={!hiddenKinds.includes(kind)}
            onChange={(isOn) =>
              setFilter({ ...filter, hiddenKinds: withOrWithout(hiddenKinds, kind, !isOn) })
            }
          >
            {kindLabel(kind, t)}
          </Checkbox>
        ))}
        <Checkbox checked={!hidesHours} onChange={(isOn) => setFilter({ ...filter, hidesHours: !isOn })}>
          {t('calendar.filter.hours', 'Worked hours')}
        </Checkbox>
        <Checkbox checked={showsItems} onChange={(isOn) => setFilter({ ...filter, showsItems: isOn })}>
          {t('calendar.filter.items', 'Sub-rentals item by item')}
        </Checkbox>
      </fieldset>
      {projects.length > 1 && (
        <fieldset className="projects">
          <legend>{t('calendar.filter.projects', 'Only these projects')}</legend>
          {projects.map((project) => (
            <Checkbox
              key={project.id}
              checked={projectIds.includes(project.id)}
              onChange={(isOn) =>
                setFilter({ ...filter, projectIds: withOrWithout(projectIds, project.id, isOn) })
              }
            >
              <i className="dot" style={inColor(calendarColorOf(project))} />
              <span className="clip">{project.name || t('project.untitled', 'Untitled project')}</span>
            </Checkbox>
          ))}
        </fieldset>
      )}
      {isFiltering(filter) && (
        <Button variant="quiet" size="sm" onClick={() => setFilter(showAll)}>
          {t('calendar.filter.all', 'Show all')}
        </Button>
      )}
    </div>
  )
}
