/*
 * Draws shooting days as columns beside one time axis, with strips placed by their start and end,
 * and a row for each needed character below. The board derives one range of hours from the days
 * that have strips, and the columns measure from its start, so equal times stand level. That start
 * goes down as a prop, the height through a context. Columns are memoised, so the board hands them
 * a kept list of characters, and the chosen strip only where it stands. Presses go back up through
 * the callbacks.
 */
import { timeText } from '@common/wallTime'
import { TriangleAlert } from 'lucide-react'
import {
  type CSSProperties,
  createContext,
  memo,
  type ReactNode,
  type Ref,
  use,
  useCallback,
  useContext,
  useMemo,
  useRef,
} from 'react'
import { shallow } from 'zustand/shallow'
import { castOfShots, findCastUnavailability, isShot } from '@/data/preproduction/schedule'
import type { Character } from '@/data/records/characters'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useNow } from '@/shared/hooks/ui/useNow'
import { classNames } from '@/shared/utils/classNames'
import { formatDate, formatPeriodInWords } from '@/shared/utils/dates'
import { pagesOf } from '../script/pagesOf'
import { useSceneNumber } from '../shell/SceneTag'
import { StripView } from './StripView'
import {
  type CastSpread,
  clockOn,
  minutesInto,
  type ScheduleDay,
  type Strip,
  spreadCast,
} from './scheduleDays'
import { aboutText, driftText } from './scheduleWords'
import { useLazyDayMount } from './useLazyDayMount'
import type { StripActions } from './useStripActions'
import { useStripDrag } from './useStripDrag'
import './StripBoard.css'

/** How many pixels a minute is high. */
const scale = 1

/** How many names stay in sight below the days; a longer list would cover them. */
const fewNames = 6

/** The height of all days. As a variable of the board, each longer day would give everything on it its style anew. */
const BoardHeight = createContext(0)

interface StripBoardProps {
  days: readonly ScheduleDay[]
  /** Strips that wait for a day; null while they are folded away. */
  waiting: readonly Strip[] | null
  /** What to do with scenes that can't be planned yet. */
  emptyScenes: ReactNode
  characters: readonly Character[]
  /**
   * Compared as plain text with the date of each day, so it needs the same form, "YYYY-MM-DD".
   */
  today: string
  dayNumber: number
  /**
   * A strip goes by the id of its first shot, so one that gets another first shot no longer
   * matches.
   */
  stripId: string | null
  move: StripActions['move']
  /**
   * Has to stay the same function between drawings, as does onDay: a new one would get past the
   * memo of the columns and draw all days again.
   */
  onStrip: (strip: Strip, day: number) => void
  /** A press on one that waits for its day: keys and fingers don't drag. */
  onWaiting: (strip: Strip, button: Element) => void
  onDay: (number: number) => void
  ref: Ref<HTMLDivElement>
}

/** The list of before as long as the same stand in it. */
function useSameList<Entry>(next: readonly Entry[]): readonly Entry[] {
  // The ref outlives a drawing. Entries are compared by identity and in order, so a replaced or
  // moved one brings in the new array, while a mere copy of the list gives back the old one.
  const kept = useRef(next)
  if (!shallow(kept.current, next)) kept.current = next
  return kept.current
}

/** All days side by side, drawn to scale, with who is needed when below them. */
export function StripBoard({
  days,
  waiting,
  emptyScenes,
  characters: everybody,
  today,
  dayNumber,
  stripId,
  move,
  onStrip,
  onWaiting,
  onDay,
  ref,
}: StripBoardProps) {
  const { t } = useTranslation()
  const isReadOnly = use(ReadOnly)
  const startDrag = useStripDrag(days, waiting ?? [], move)
  const spread = useMemo(() => spreadCast(days), [days])
  // Filtering makes a new array each time, and as a prop that alone would draw every column again.
  // The axis and the columns share this list, which keeps names and bars in the same order.
  const characters = useSameList(everybody.filter(({ id }) => spread.has(id)))
  const busy = days.filter(({ strips }) => strips.length)
  // Without the check for busy days, Math.min of nothing would be Infinity and the axis would have
  // no length. An empty plan begins at 480 instead, which is 08:00.
  const first = busy.length ? Math.min(...busy.map(({ strips }) => strips[0]?.start ?? 480)) : 480
  // Leaves at least half an hour above the first strip and begins on a full hour: 480 less 30 is
  // 450, rounded down to 420, so the axis starts at 07:00.
  const from = Math.floor((first - 30) / 60) * 60
  // Spans at least ten hours, with half an hour to spare below. From 420 and a last end at 960,
  // the larger value is 1020, and 1050 rounds up to 1080. Ends after midnight count on past 1440,
  // so a night shoot stays in one piece.
  const to = Math.ceil((Math.max(from + 600, ...busy.map(({ end }) => end)) + 30) / 60) * 60
  // One label for each hour that begins on the board: 420 to 1080 gives eleven, from 07:00 to
  // 17:00. The lower edge itself gets none.
  const hours = Array.from({ length: (to - from) / 60 }, (_, index) => from + index * 60)
  const height = (to - from) * scale
  // Each column hears of the chosen strip only if it holds it, so another choice changes this prop
  // just for the days that lose or gain it. An empty waiting list still shows its section, with a
  // note if no empty scenes stand there either; null leaves it out.
  return (
    <div
      ref={ref}
      className={classNames('ui-card strip-board', characters.length <= fewNames && 'keeps-cast')}
      style={{ '--hour': `${scale * 60}px` } as CSSProperties}
      onPointerDown={isReadOnly ? undefined : startDrag}
    >
      <div className="axis" aria-hidden="true">
        <div className="hours" style={{ height }}>
          {hours.map((hour) => (
            <time key={hour} style={{ top: (hour - from) * scale }}>
              {timeText(hour, { clock: true })}
            </time>
          ))}
        </div>
        <div className="names" data-tour="cast-days">
          {characters.map(({ id, name }) => (
            <SpreadName key={id} name={name} spread={spread.get(id)} />
          ))}
        </div>
      </div>
      {waiting && (
        <section className="waiting" data-day="0">
          <header>
            <b>{t('preproduction.schedule.waiting', 'Without a day')}</b>
          </header>
          {waiting.map((strip) => (
            <StripView key={strip.id} strip={strip} isChosen={strip.id === stripId} onOpen={onWaiting} />
          ))}
          {emptyScenes}
          {!waiting.length && !emptyScenes && (
            <p className="muted">{t('preproduction.schedule.allPlanned', 'Every shot has its day.')}</p>
          )}
        </section>
      )}
      <BoardHeight value={height}>
        {days.map((day) => (
          <DayColumn
            key={day.number}
            day={day}
            from={from}
            characters={characters}
            isToday={day.date === today}
            isChosen={day.number === dayNumber}
            stripId={day.strips.some(({ id }) => id === stripId) ? stripId : null}
            onStrip={onStrip}
            onDay={onDay}
          />
        ))}
      </BoardHeight>
    </div>
  )
}

/** More idle days than one between two: worth another look at the plan. */
function SpreadName({ name, spread = { days: 0, span: 0 } }: { name: string; spread?: CastSpread }) {
  const { t, tPlural } = useTranslation()
  // Someone needed on days 1 and 3 has 2 days in a span of 3, which isn't marked. Days 1 and 4
  // give a span of 4, more than 2 + 1, and are.
  const hasGaps = spread.span > spread.days + 1
  const count = tPlural('preproduction.schedule.castDays', spread.days, {
    one: '{count} day',
    other: '{count} days',
  })
  return (
    <span
      className={classNames(hasGaps && 'has-gaps')}
      title={`${name}: ${hasGaps ? t('preproduction.schedule.castSpan', '{days} within {span}', { days: count, span: spread.span }) : count}`}
    >
      <span className="clip">{name}</span>
      <small>{spread.days}</small>
    </span>
  )
}

/**
 * Pixels. Two of a strip's pixels go to the gaps around it, so at this scale strips under 18
 * minutes get this height.
 */
const lowest = 16

/** Places strips as high as they are long. Very short ones stay readable, and those after them make room. */
function placeStrips(strips: readonly Strip[], from: number) {
  // The first free pixel below the strip before. It pushes a strip down only if a short one above
  // took more than its share.
  let next = 0
  return strips.map((strip) => {
    const top = Math.max(next, (strip.start - from) * scale + 1)
    // The lower edge stays on the scale even if the top was pushed, so the delay is soon made up.
    // From 420, a strip of 480 to 485 gets top 61 and height 16. The next, 485 to 545, starts at
    // 79 instead of 66, but still ends at 124.
    const height = Math.max(lowest, (strip.end - from) * scale - 1 - top)
    next = top + height + 2
    return { strip, top, height }
  })
}

interface DayColumnProps {
  day: ScheduleDay
  /**
   * The minute at the top edge. If it changes, all columns are drawn again, since every position
   * counts from it.
   */
  from: number
  characters: readonly Character[]
  isToday: boolean
  isChosen: boolean
  stripId: string | null
  onStrip: (strip: Strip, day: number) => void
  onDay: (number: number) => void
}

/** Drawn again only when something changes in that day. */
const DayColumn = memo(function DayColumn({
  day,
  from,
  characters,
  isToday,
  isChosen,
  stripId,
  onStrip,
  onDay,
}: DayColumnProps) {
  const { t, locale } = useTranslation()
  // Until the day has mounted, strips and the line for now are left out. Header, cast and the full
  // height are there from the start, so the column already takes its room.
  const { hasMounted, containerRefCallback } = useLazyDayMount()
  const { number, date, strips, drift, place, end } = day
  // Binds the day's number once, because strips compare this function too when they decide whether
  // to draw again.
  const open = useCallback((strip: Strip) => onStrip(strip, number), [onStrip, number])
  // Only one warning fits, and the first that applies wins: drift, then overtime, then lunch. A
  // drift of 0 counts as none and lets the others through.
  const warning = drift?.deltaMins
    ? driftText(t, drift)
    : day.isOvertime
      ? t('preproduction.schedule.overtime', 'Overtime')
      : day.needsLunch && t('preproduction.schedule.noLunch', 'No lunch yet')
  return (
    <section
      ref={containerRefCallback}
      className={classNames('day', isToday && 'is-today', isChosen && 'is-chosen')}
      data-day={number}
    >
      <header>
        <button type="button" onClick={() => onDay(number)}>
          <b>
            {date
              ? formatPeriodInWords(date, date, locale)
              : t('preproduction.schedule.noDate', 'Not in the calendar')}
          </b>{' '}
          <small>{t('preproduction.shot.dayName', 'Day {number}', { number })}</small>
          {warning && (
            <span className="warning">
              <TriangleAlert />
              {warning}
            </span>
          )}
        </button>
        <p>
          <span>
            {day.callTime}
            {strips.length > 0 && ` – ${clockOn(day, end)}`}
          </span>
          {strips.length > 0 && <small>{aboutText(t, day.totalMins, day.isEstimated)}</small>}
          {day.eighths > 0 && <small>{pagesOf(day.eighths, t)}</small>}
          <small className="clip">{place}</small>
        </p>
      </header>
      <DayTime>
        {hasMounted &&
          placeStrips(strips, from).map((place) => (
            <StripView key={place.strip.id} isChosen={place.strip.id === stripId} onOpen={open} {...place} />
          ))}
        {day.isOvertime && <i className="limit" style={{ top: (day.limit - from) * scale }} />}
        {hasMounted && <NowLine day={day} from={from} />}
      </DayTime>
      <DayCast day={day} characters={characters} />
    </section>
  )
})

/**
 * Reads the height itself, so that a longer day elsewhere draws only this box again and not the
 * memoised column with its strips.
 */
const DayTime = ({ children }: { children: ReactNode }) => (
  <div className="time" style={{ height: useContext(BoardHeight) }}>
    {children}
  </div>
)

/** Also on the day before, while its night shoot goes on. */
function NowLine({ day, from }: { day: ScheduleDay; from: number }) {
  // A component of its own, so that a new time from the clock draws just this line. With the axis
  // starting at 420, the moment 540 stands 120 pixels down; one before the start gets no line.
  const time = minutesInto(day, useNow())
  return time === null || time < from ? null : <i className="now" style={{ top: (time - from) * scale }} />
}

/** Which scenes need whom that day. */
function DayCast({ day, characters }: { day: ScheduleDay; characters: readonly Character[] }) {
  const { t } = useTranslation()
  const { strips, plan, date } = day
  const numberOf = useSceneNumber()
  // Blocks such as lunch need nobody and are left out. A strip whose scene has no number still
  // counts, under a dash.
  const scenes = useMemo(
    () =>
      strips
        .filter(({ isBlock }) => !isBlock)
        .map(({ scene, shots }) => ({
          number: (scene && numberOf(scene)) || '–',
          cast: castOfShots(shots.filter(isShot), plan.sceneLookup),
        })),
    [strips, plan, numberOf],
  )
  // Every character gets a row, even an empty one, or the bars would slip out of line with the
  // names beside the axis.
  return (
    <div className="cast">
      {characters.map((character) => {
        // A scene that lunch splits into two strips gives its number twice; the Set below shows it
        // once.
        const numbers = scenes.flatMap(({ number, cast }) => (cast.has(character.id) ? [number] : []))
        // An absence matters only if the character is needed that day, and just the first one
        // found is shown.
        const [absence] = numbers.length ? findCastUnavailability(character, date) : []
        return (
          <div key={character.id}>
            {numbers.length > 0 && (
              <span className={classNames('bar', absence && 'is-clash')}>
                {absence && <TriangleAlert />}
                <span className="clip">
                  {[...new Set(numbers)].join(' ')}
                  {absence &&
                    `, ${t('preproduction.schedule.awayUntil', 'away until {day}', { day: formatDate(absence.to) })}`}
                </span>
              </span>
            )}
          </div>
        )
      })}
    </div>
  )
}
