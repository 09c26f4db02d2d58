import { timeText } from '@common/wallTime'
import { ChevronDown, Clock } from 'lucide-react'
import { type ReactNode, useMemo, useState } from 'react'
import { Link } from 'react-router'
import {
  type CalendarEntry,
  compareEntries,
  isOnDay,
  isPickup,
  startTimeOf,
  typeLabel,
} from '@/data/calendar'
import type { MissingItem } from '@/data/checklists'
import type { DayHoursTier } from '@/data/time-tracking'
import { type Translate, useTranslation } from '@/i18n'
import { Button, EmptyState } from '@/shared/components'
import { type DayFormats, useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { classNames } from '@/shared/utils/classNames'
import { CoverMark, type LapsesOn } from '../CoverMark'
import { inColor } from '../inColor'
import { LoggedHours } from '../LoggedHours'
import { ReturnFollowUp } from '../ReturnFollowUp'
import { rentalDetail } from '../rentalDetail'
import { useHoursLink } from '../useHoursLink'
import './AgendaView.css'

/** How many days are listed at first; "Show more" adds as many. */
const daysAtOnce = 42

interface AgendaViewProps {
  entries: readonly CalendarEntry[]
  /** The first day in view. */
  day: number
  today: number
  logged?: ReadonlyMap<number, DayHoursTier>
  missing?: ReadonlyMap<number, readonly MissingItem[]>
  lapsesOn?: LapsesOn
  onOpen: (entry: CalendarEntry) => void
  /** What needs a person on a day, below its events. */
  renderWarnings?: (day: number) => ReactNode
}

/** Day by day what is on, without the empty days. */
export function AgendaView({
  entries,
  day: first,
  today,
  logged,
  missing,
  lapsesOn,
  onOpen,
  renderWarnings,
}: AgendaViewProps) {
  const { t } = useTranslation()
  const formats = useDayFormats()
  const hoursLinkOn = useHoursLink()
  const [extra, setExtra] = useState({ first, days: 0 })
  const length = daysAtOnce + (extra.first === first ? extra.days : 0)
  const days = useMemo(() => {
    const near = entries
      .filter((entry) => entry.last >= first && entry.first < first + length)
      .toSorted(compareEntries)
    return Array.from({ length }, (_, index) => first + index).flatMap((day) => {
      const shown = near.filter((entry) => isOnDay(entry, day))
      return shown.length ? [{ day, shown: shown.toSorted((a, b) => timeOn(a, day) - timeOn(b, day)) }] : []
    })
  }, [entries, first, length])
  const hasMore = entries.some(({ last }) => last >= first + length)

  if (!days.length && !hasMore) {
    return (
      <EmptyState
        isOfRecords
        illustration="calendar"
        title={t('calendar.list.empty', 'Nothing from {day} on', { day: formats.date(first) })}
        description={t('calendar.list.emptyText', 'Shoots that you plan and events that you add stand here.')}
      />
    )
  }
  return (
    <div className="cal-list ui-card">
      {days.map(({ day, shown }) => (
        <section key={day}>
          <DayHeading
            day={day}
            today={today}
            shown={shown}
            logged={logged?.get(day)}
            missing={missing?.get(day)}
            hoursLink={
              day <= today
                ? shown.map(({ projectId }) => hoursLinkOn(projectId, day)).find(Boolean)
                : undefined
            }
            lapses={lapsesOn?.(day) ?? []}
            formats={formats}
            t={t}
          />
          {shown.map((entry) => (
            <button
              type="button"
              key={entry.id}
              className="cal-item"
              data-entry={entry.id}
              onClick={() => onOpen(entry)}
            >
              <Line entry={entry} day={day} />
            </button>
          ))}
          {renderWarnings?.(day)}
        </section>
      ))}
      {hasMore && (
        <Button variant="quiet" icon={ChevronDown} onClick={() => setExtra({ first, days: length })}>
          {t('calendar.list.more', 'Show more')}
        </Button>
      )}
    </div>
  )
}

/** What takes the whole day comes first. */
const timeOn = (entry: CalendarEntry, day: number): number =>
  entry.first === day ? (startTimeOf(entry) ?? -1) : -1

interface DayHeadingProps {
  day: number
  today: number
  shown: readonly CalendarEntry[]
  logged?: DayHoursTier
  missing?: readonly MissingItem[]
  /** Where the hours of this day are logged. */
  hoursLink?: string
  lapses: ReturnType<LapsesOn>
  formats: DayFormats
  t: Translate
}

function DayHeading({ day, today, shown, logged, missing, hoursLink, lapses, formats, t }: DayHeadingProps) {
  const names = { [today]: t('calendar.today', 'Today'), [today + 1]: t('calendar.tomorrow', 'Tomorrow') }
  const shoots = shown.flatMap((entry) =>
    entry.source === 'schedule' && entry.numbers?.has(day) ? [entry] : [],
  )
  const numbers = shoots.length === 1 ? shoots[0]?.numbers : undefined
  return (
    <h2>
      <b className={day === today ? 'now' : undefined}>{names[day] ?? formats.weekdayName(day)}</b>
      <span>{names[day] ? formats.full(day) : formats.date(day)}</span>
      {numbers && (
        <small>
          {t('navigation.shootDay', 'Day {day} of {total}', {
            day: numbers.get(day) ?? 0,
            total: numbers.size,
          })}
        </small>
      )}
      {hoursLink ? (
        <Link className="log-hours" to={hoursLink} title={t('calendar.logHours', 'Log hours')}>
          <LoggedHours logged={logged} />
          <Clock aria-hidden="true" />
          <span className="sr-only">{t('calendar.logHours', 'Log hours')}</span>
        </Link>
      ) : (
        <LoggedHours logged={logged} />
      )}
      <CoverMark lapses={lapses} />
      <ReturnFollowUp items={missing} t={t} />
    </h2>
  )
}

function Line({ entry, day }: { entry: CalendarEntry; day: number }) {
  const { t, tPlural } = useTranslation()
  const isOwn = entry.source === 'event'
  const time = timeOn(entry, day)
  return (
    <>
      <span className="time">{time < 0 ? '' : timeText(time)}</span>
      <i
        className={classNames('mark', entry.type === 'shooting' && 'tall', isOwn && 'none')}
        style={inColor(entry.color)}
      />
      <span className="grow">
        <b className="clip">{entry.name || t('calendar.untitled', 'Untitled')}</b>
        <span className="muted clip">
          {[detailsOf(entry, day, t), rentalDetail(entry, tPlural)].filter(Boolean).join(', ')}
        </span>
      </span>
    </>
  )
}

function detailsOf(entry: CalendarEntry, day: number, t: Translate): string {
  if (entry.source === 'event') return entry.location ?? ''
  const days =
    entry.days ?? Array.from({ length: entry.last - entry.first + 1 }, (_, index) => entry.first + index)
  const kind = typeLabel(entry.type)
  if (entry.source === 'gear' && isPickup(entry)) return [kind, entry.notes].filter(Boolean).join(', ') // with its production
  if (days.length < 2) return kind
  return t('calendar.list.dayOf', '{kind}, day {day} of {total}', {
    kind,
    day: days.indexOf(day) + 1,
    total: days.length,
  })
}
