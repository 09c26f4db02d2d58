import { ChevronLeft, ChevronRight, Plus, SlidersHorizontal } from 'lucide-react'
import type { CalendarEntry } from '@/data/calendar'
import { useTranslation } from '@/i18n'
import { Button, IconButton, Popover, Segmented } from '@/shared/components'
import { TourHint } from '@/shared/components/TourHint'
import { TopLineActions } from '@/shared/contexts/topLine'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { sameDayOf, weekOf } from '@/shared/utils/calendarDays'
import type { Project } from '@/types'
import { CalendarMenu } from './CalendarMenu'
import { FilterFields } from './FilterFields'
import { type CalendarFilter, isFiltering } from './useCalendarEntries'
import './CalendarHead.css'

export type CalendarView = 'month' | 'week' | 'list' | 'timeline'

interface CalendarHeadProps {
  view: CalendarView
  setView: (view: CalendarView) => void
  day: number
  today: number
  setDay: (day: number) => void
  filter: CalendarFilter
  setFilter: (filter: CalendarFilter) => void
  projects: readonly Project[]
  entries: readonly CalendarEntry[]
  onCreate: () => void
  onImport: (day: number) => void
}

export function CalendarHead({
  view,
  setView,
  day,
  today,
  setDay,
  entries,
  onCreate,
  onImport,
  ...filtering
}: CalendarHeadProps) {
  const { t } = useTranslation()
  const formats = useDayFormats()
  const step = (direction: number) =>
    setDay(view === 'week' ? day + direction * 7 : sameDayOf(day, direction))
  const isFiltered = isFiltering(filtering.filter)
  const filterLabel = t('calendar.filter.open', 'Filter')
  return (
    <header className="cal-head">
      <h1>{view === 'week' ? formats.week(weekOf(day)) : formats.month(day)}</h1>
      <TourHint tour="calendar-basics" />
      <div className="line desk">
        <IconButton icon={ChevronLeft} label={t('calendar.earlier', 'Earlier')} onClick={() => step(-1)} />
        <IconButton icon={ChevronRight} label={t('calendar.later', 'Later')} onClick={() => step(1)} />
        <Button onClick={() => setDay(today)}>{t('calendar.today', 'Today')}</Button>
      </div>
      <span className="grow" />
      <Segmented
        className="desk"
        label={t('calendar.view', 'View')}
        value={view}
        onChange={setView}
        segments={[
          { value: 'month', label: t('calendar.views.month', 'Month') },
          { value: 'week', label: t('calendar.views.week', 'Week') },
          { value: 'list', label: t('calendar.views.list', 'List') },
          { value: 'timeline', label: t('calendar.views.timeline', 'Timeline') },
        ]}
      />
      <span className="line desk">
        <Popover
          label={filterLabel}
          align="end"
          trigger={
            <Button icon={SlidersHorizontal} aria-pressed={isFiltered}>
              {filterLabel}
            </Button>
          }
        >
          <FilterFields {...filtering} />
        </Popover>
        <CalendarMenu entries={entries} onImport={onImport} />
        <Button data-new-event variant="primary" icon={Plus} onClick={onCreate}>
          {t('calendar.event.new', 'New event')}
        </Button>
      </span>
      <TopLineActions>
        <span className="phone">
          {day !== today && (
            <Button variant="quiet" onClick={() => setDay(today)}>
              {t('calendar.today', 'Today')}
            </Button>
          )}
          <Popover
            label={filterLabel}
            align="end"
            trigger={<IconButton icon={SlidersHorizontal} label={filterLabel} pressed={isFiltered} />}
          >
            <FilterFields {...filtering} />
          </Popover>
          <CalendarMenu entries={entries} onImport={onImport} />
        </span>
      </TopLineActions>
    </header>
  )
}
