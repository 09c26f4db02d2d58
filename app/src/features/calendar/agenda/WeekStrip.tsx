import { dayMs } from '@common/wallTime'
import { useEffect, useMemo, useRef } from 'react'
import { type CalendarEntry, isOnDay } from '@/data/calendar'
import { useTranslation } from '@/i18n'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { weekOf } from '@/shared/utils/calendarDays'
import { classNames } from '@/shared/utils/classNames'
import { inColor } from '../inColor'
import './WeekStrip.css'

/** Weeks that can be swiped to on either side. */
const reach = 12
const maxMarks = 3

interface WeekStripProps {
  entries: readonly CalendarEntry[]
  day: number
  today: number
  onDay: (day: number) => void
}

/** The week on a phone: what is on each day, and the way to another one. Swiping leads to other weeks. */
export function WeekStrip({ entries, day: chosen, today, onDay }: WeekStripProps) {
  const { t } = useTranslation()
  const formats = useDayFormats()
  const strip = useRef<HTMLDivElement>(null)
  const week = weekOf(chosen)
  const weeks = useMemo(
    () => Array.from({ length: 2 * reach + 1 }, (_, index) => week + (index - reach) * 7),
    [week],
  )
  const near = useMemo(
    () =>
      entries.filter(
        ({ source, first, last }) =>
          source === 'schedule' && last >= week - reach * 7 && first <= week + reach * 7 + 6,
      ),
    [entries, week],
  )
  // biome-ignore lint/correctness/useExhaustiveDependencies: the chosen week stands in the middle again, so that both ways are open
  useEffect(() => {
    const { current } = strip
    if (current) current.scrollLeft = reach * current.clientWidth
  }, [week])

  return (
    <div className="cal-strip" ref={strip}>
      {weeks.map((start) => (
        <div key={start}>
          {Array.from({ length: 7 }, (_, index) => {
            const day = start + index
            return (
              <button
                key={day}
                type="button"
                className={classNames(
                  day === today && 'is-today',
                  day === chosen && day !== today && 'is-chosen',
                )}
                aria-label={formats.full(day)}
                aria-pressed={day === chosen}
                onClick={() => onDay(day)}
              >
                <small>{formats.initial(day)}</small>
                <b>{new Date(day * dayMs).getUTCDate()}</b>
                <span aria-hidden="true">
                  {near
                    .filter((entry) => isOnDay(entry, day))
                    .slice(0, maxMarks)
                    .map(({ id, type, color }) => (
                      <i
                        key={id}
                        className={type === 'shooting' ? 'tall' : undefined}
                        style={inColor(color)}
                      />
                    ))}
                </span>
              </button>
            )
          })}
        </div>
      ))}
      <span className="sr-only">{t('calendar.swipe', 'Swipe for other weeks')}</span>
    </div>
  )
}
