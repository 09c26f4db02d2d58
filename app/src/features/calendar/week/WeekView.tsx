import { dayMs, timeText, wallTimeOf } from '@common/wallTime'
import { type CSSProperties, useEffect, useMemo, useRef, useState } from 'react'
import { Link } from 'react-router'
import { type CalendarEntry, layoutDays, movedBy, typeLabel } from '@/data/calendar'
import { useTranslation } from '@/i18n'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { isWeekend, weekOf } from '@/shared/utils/calendarDays'
import { classNames } from '@/shared/utils/classNames'
import type { Project } from '@/types'
import { CoverMark } from '../CoverMark'
import { draftId, entryOfDraft, newDraft } from '../event/eventDraft'
import { inColor } from '../inColor'
import { Bars } from '../month/Bars'
import type { GridProps } from '../month/MonthView'
import { useDayDrag } from '../month/useDayDrag'
import { type CallBlock, callBlocks, isCall } from './callBlocks'
import { hasTime, layoutHours } from './layoutHours'
import { type HourDrag, type HourPoint, useHourDrag } from './useHourDrag'
import '../month/MonthView.css'
import './WeekView.css'

interface WeekViewProps extends GridProps {
  projects: readonly Project[]
  onCreateAt: (from: HourPoint, to: HourPoint) => void
  onMoveTime: (entry: CalendarEntry, days: number, minutes: number) => void
}

const hours = Array.from({ length: 24 }, (_, hour) => hour)
/** Few calls are earlier. */
const firstHour = 6
const hourHeight = 43

/** Minutes since midnight, anew each minute. */
function useClock(): number {
  const [time, setTime] = useState(() => wallTimeOf(new Date()).time)
  useEffect(() => {
    const timer = setInterval(() => setTime(wallTimeOf(new Date()).time), 20_000)
    return () => clearInterval(timer)
  }, [])
  return time
}

/** The entry as it is dragged, or the new one that a drag makes. */
function dragged({ entry, from, to }: HourDrag): CalendarEntry | null {
  if (entry && hasTime(entry)) {
    const shift = to.time - from.time
    const moved = movedBy(entry, to.day - from.day)
    return {
      ...moved,
      startTime: entry.startTime + shift,
      endTime: (entry.endTime ?? entry.startTime + 60) + shift,
    }
  }
  const start = Math.min(from.time, to.time)
  const end = Math.max(from.time, to.time)
  return entryOfDraft(
    newDraft(from.day, from.day, { startTime: timeText(start), endTime: timeText(end) }),
    [],
  )
}

/** Seven days by the hour; what takes whole days stands above. */
export function WeekView(props: WeekViewProps) {
  const { entries, day: chosen, today, isHoliday, clashes, activeId, onOpen, onCreate, onMove } = props
  const { t } = useTranslation()
  const formats = useDayFormats()
  const first = weekOf(chosen)
  const week = Array.from({ length: 7 }, (_, index) => first + index)
  const now = useClock()

  const head = useRef<HTMLDivElement>(null)
  const wholeDays = useMemo(() => entries.filter((entry) => !hasTime(entry)), [entries])
  const dayDrag = useDayDrag({ grid: head, entries: wholeDays, onCreate, onOpen, onMove })
  const row = useMemo(() => layoutDays(dayDrag.entries, first), [dayDrag.entries, first])

  const grid = useRef<HTMLDivElement>(null)
  const hourDrag = useHourDrag(
    { grid, entries, onCreate: props.onCreateAt, onMove: props.onMoveTime, onOpen },
    first,
  )
  const moved = hourDrag.drag && dragged(hourDrag.drag)
  const timed = moved ? [...entries.filter(({ id }) => id !== moved.id), moved] : entries

  const { projects } = props
  const calls = useMemo(() => callBlocks(entries, projects, first), [entries, projects, first])

  const scroller = useRef<HTMLDivElement>(null)
  useEffect(() => {
    const { current } = scroller
    if (current) current.scrollTop = firstHour * hourHeight - 10
  }, [])

  const dayClass = (day: number) =>
    classNames('cal-day', (isWeekend(day) || isHoliday(day)) && 'is-free', day === today && 'is-now')
  return (
    <div className="cal-hours ui-card" ref={scroller}>
      <div className="top">
        <div className="head">
          <span />
          {week.map((day) => (
            <span key={day} className={day === today ? 'is-now' : undefined}>
              {formats.weekday(day)} <b>{new Date(day * dayMs).getUTCDate()}</b>
              <CoverMark lapses={props.lapsesOn(day)} />
            </span>
          ))}
        </div>
        {/* biome-ignore lint/a11y/noStaticElementInteractions: drags and clicks that bubble up from its buttons */}
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: the buttons have the keys */}
        <div className="whole" ref={head} onPointerDown={dayDrag.press} onClick={dayDrag.click}>
          <small className="muted">{t('calendar.event.allDay', 'All day')}</small>
          <div
            className="cal-week"
            data-start={first}
            style={{ minHeight: Math.max(1, row.lanes) * 30 + 12 }}
          >
            {week.map((day) => (
              <div key={day} className={dayClass(day)} />
            ))}
            <Bars
              row={row}
              start={first}
              today={today}
              clashes={clashes}
              activeId={dayDrag.activeId ?? activeId}
            />
          </div>
        </div>
      </div>
      <div className="hours">
        <div className="times" aria-hidden="true">
          {hours.map((hour) => (
            <small key={hour}>{hour > 0 && timeText(hour * 60)}</small>
          ))}
        </div>
        {/* biome-ignore lint/a11y/noStaticElementInteractions: drags and clicks that bubble up from its buttons */}
        {/* biome-ignore lint/a11y/useKeyWithClickEvents: the buttons have the keys */}
        <div
          className="columns"
          ref={grid}
          onPointerDown={hourDrag.press}
          onClick={({ target }) => hourDrag.open(target)}
        >
          {week.map((day) => (
            <div key={day} className={dayClass(day)}>
              {layoutHours([...timed, ...calls], day).map(({ entry, from, to, column, columns }) => {
                const style = {
                  top: `${(from / 1440) * 100}%`,
                  height: `${((Math.min(to, 1440) - from) / 1440) * 100}%`,
                  left: `${(column / columns) * 100}%`,
                  width: `${100 / columns}%`,
                }
                return isCall(entry) ? (
                  <Call key={entry.id} call={entry} from={from} style={style} />
                ) : (
                  <button
                    key={entry.id}
                    type="button"
                    data-entry={entry.id}
                    className={classNames(
                      'timed',
                      (entry.id === activeId || entry.id === draftId) && 'is-active',
                    )}
                    style={style}
                  >
                    <span>
                      <b>{timeText(from)}</b> {entry.source === 'gear' && `${typeLabel(entry.type)}, `}
                      {entry.name || t('calendar.untitled', 'Untitled')}
                    </span>
                    {entry.location && <span className="secondary clip">{entry.location}</span>}
                  </button>
                )
              })}
              {day === today && <i className="now" style={{ top: `${(now / 1440) * 100}%` }} />}
            </div>
          ))}
        </div>
      </div>
    </div>
  )
}

/** The call of a shooting day. It leads to where it is changed. */
function Call({ call, from, style }: { call: CallBlock; from: number; style: CSSProperties }) {
  const { t } = useTranslation()
  return (
    <Link
      className="timed is-call"
      to={call.address}
      style={{ ...style, ...inColor(call.color) }}
      draggable={false}
      onPointerDown={(event) => event.stopPropagation()}
    >
      <span>
        <b>{timeText(from)}</b> {t('calendar.crewCall', 'Crew call')}
      </span>
      <span className="secondary clip">{call.name}</span>
      {call.location && <span className="secondary clip">{call.location}</span>}
      {call.wrap && (
        <span className="secondary until">{t('calendar.wrap', '{time} wrap', { time: call.wrap })}</span>
      )}
    </Link>
  )
}
