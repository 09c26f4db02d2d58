import { timeText } from '@common/wallTime'
import { ArrowRightLeft, type LucideIcon, ShoppingBag, Wrench } from 'lucide-react'
import type { CSSProperties } from 'react'
import { type Bar, type CalendarEntry, type DayRow, startTimeOf, typeLabel } from '@/data/calendar'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { type ClashDays, clashPicture } from '../clashPicture'
import { draftId } from '../event/eventDraft'
import { rentalDetail } from '../rentalDetail'
import './Bars.css'

const gearIcons: Readonly<Record<string, LucideIcon>> = {
  maintenance: Wrench,
  repair: Wrench,
  purchase: ShoppingBag,
}

interface BarsProps {
  row: DayRow
  /** The row's first day. */
  start: number
  today: number
  /** Days that ask for attention. */
  clashes: ClashDays
  /** The entry that is edited or moved now. */
  activeId?: string
}

/** The entries of a row of days: shooting as a full bar with its day numbers, all else low. */
export function Bars({ row, start, today, clashes, activeId }: BarsProps) {
  return (
    <div className="cal-bars">
      {row.bars.map((bar) => (
        <EntryBar
          key={`${bar.entry.id}-${bar.from}`}
          bar={bar}
          start={start}
          today={today}
          clash={clashPicture(clashes, bar.entry.id, start + bar.from, start + bar.to)}
          isActive={bar.entry.id === activeId || bar.entry.id === draftId}
        />
      ))}
    </div>
  )
}

function look({ source, type }: CalendarEntry): string {
  if (source === 'gear') return 'gear'
  if (source === 'event') return 'own'
  return type === 'shooting' ? 'tall' : 'low'
}

interface EntryBarProps {
  bar: Bar
  start: number
  today: number
  clash: string | undefined
  isActive: boolean
}

function EntryBar({ bar, start, today, clash, isActive }: EntryBarProps) {
  const { t, tPlural } = useTranslation()
  const { entry, from, to, lane } = bar
  const Icon = entry.source === 'gear' ? (gearIcons[entry.type] ?? ArrowRightLeft) : null
  const startTime = startTimeOf(entry)
  const time = startTime === undefined ? '' : timeText(startTime)
  const name = entry.name || t('calendar.untitled', 'Untitled')
  const length = to - from + 1
  const numbers = entry.source === 'schedule' && entry.numbers
  const kind = entry.source === 'event' ? '' : typeLabel(entry.type)
  const detail = rentalDetail(entry, tPlural)
  return (
    <button
      type="button"
      className={classNames(
        'cal-bar',
        look(entry),
        clash && 'clash',
        isActive && 'is-active',
        entry.source === 'event' && entry.last > entry.first && 'spans',
      )}
      data-entry={entry.id}
      data-ends={bar.continues ? undefined : ''}
      title={[time, name, kind, detail].filter(Boolean).join(' ')}
      style={
        {
          '--p': entry.color,
          '--days': length,
          '--clash': clash,
          gridColumn: `${from + 1} / ${to + 2}`,
          gridRow: lane + 1,
        } as CSSProperties
      }
    >
      {time ? <b>{time}</b> : Icon ? <Icon size={14} /> : <i className="dot" />}
      {time ? <span className="clip">{name}</span> : <b className="clip">{name}</b>}
      {kind && entry.type !== 'shooting' && <span className="kind clip">{detail || kind}</span>}
      {numbers &&
        Array.from({ length }, (_, index) => {
          const day = start + from + index
          const number = numbers.get(day)
          return (
            number && (
              <em
                key={day}
                className={day === today ? 'is-now' : undefined}
                style={{ left: `${((index + 1) / length) * 100}%` }}
              >
                {number}
              </em>
            )
          )
        })}
    </button>
  )
}
