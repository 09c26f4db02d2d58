import { timeText, toDay } from '@common/wallTime'
import { type KeyboardEvent, type PointerEvent as ReactPointerEvent, useRef, useState } from 'react'
import { type CalendarEntry, isPickup, startTimeOf, typeLabel } from '@/data/calendar'
import { useTranslation } from '@/i18n'
import { classNames } from '@/shared/utils/classNames'
import { formatDate } from '@/shared/utils/dates'
import { canMove } from '../event/saveEvent'
import { useHold } from '../useHold'
import './PeriodBar.css'

interface PeriodBarProps {
  entry: CalendarEntry
  /** Place and width of the bar, in per cent of the line. */
  position: { left: number; width: number }
  color: string
  /** A picture of the days that are left out. */
  gaps?: string
  /** How many days the whole line stands for. */
  length: number
  /** A picture of the days that are booked twice. */
  clash?: string
  onOpen: (entry: CalendarEntry) => void
  onMove: (entry: CalendarEntry, days: number) => void
}

/** The percentage of the line from which a word fits into a bar. */
const labelFrom = 8

/** A period on its line. It is dragged to other days, and a click opens it. */
export function PeriodBar({ entry, position, color, gaps, length, clash, onOpen, onMove }: PeriodBarProps) {
  const { t } = useTranslation()
  const [shift, setShift] = useState(0)
  const bar = useRef<HTMLButtonElement>(null)
  const hold = useHold(bar)
  const [isHeld, setHeld] = useState(false)
  const drag = useRef<{ x: number; dayWidth: number; days: number; isMoving: boolean }>(undefined)
  const kind = typeLabel(entry.type)
  const label = entry.source === 'schedule' ? kind : entry.name
  const words = {
    kind: entry.source === 'gear' ? `${kind}, ${label}` : label,
    start: formatDate(toDay(entry.first)),
    end: formatDate(toDay(entry.last)),
  }
  const title = () => {
    if (isPickup(entry)) return `${words.kind}: ${words.start}, ${timeText(startTimeOf(entry) ?? 0)}`
    return canMove(entry)
      ? t('calendar.timeline.period', '{kind}: {start} to {end} (click to edit, drag to move)', words)
      : t('calendar.timeline.fixedPeriod', '{kind}: {start} to {end}', words)
  }

  const press = (event: ReactPointerEvent<HTMLElement>) => {
    drag.current = undefined
    if (event.button !== 0 || !canMove(entry)) return
    const { currentTarget, pointerId, clientX } = event
    hold(event, () => {
      const line = currentTarget.parentElement?.getBoundingClientRect().width ?? 0
      drag.current = { x: clientX, dayWidth: line / length, days: 0, isMoving: false }
      currentTarget.setPointerCapture(pointerId)
      setHeld(event.pointerType === 'touch')
    })
  }
  const move = ({ clientX }: ReactPointerEvent) => {
    const { current } = drag
    if (!current) return
    const distance = clientX - current.x
    current.isMoving ||= Math.abs(distance) > 4
    current.days = Math.round(distance / current.dayWidth)
    if (current.isMoving) setShift(current.days * current.dayWidth)
  }
  const drop = () => {
    setShift(0)
    setHeld(false)
    if (drag.current?.isMoving) onMove(entry, drag.current.days)
  }
  const cancel = () => {
    setShift(0)
    setHeld(false)
    drag.current = undefined
  }
  const handleKey = (event: KeyboardEvent) => {
    const days = { ArrowLeft: -1, ArrowRight: 1 }[event.key]
    if (!days || !event.shiftKey || !canMove(entry)) return
    event.preventDefault()
    onMove(entry, days)
  }

  return (
    <button
      ref={bar}
      type="button"
      className={classNames(
        'cal-period',
        isHeld && 'is-held',
        entry.type === 'shooting' && 'tall',
        clash && 'clash',
      )}
      data-entry={entry.id}
      title={title()}
      style={{
        left: `${position.left}%`,
        width: `${Math.max(1, position.width)}%`,
        translate: shift ? `${shift}px` : undefined,
        backgroundImage: gaps || undefined,
        ['--p' as string]: color,
        ['--clash' as string]: clash,
      }}
      onPointerDown={press}
      onPointerMove={move}
      onPointerUp={drop}
      onPointerCancel={cancel}
      onKeyDown={handleKey}
      onClick={() => {
        if (!drag.current?.isMoving) onOpen(entry)
      }}
    >
      {position.width > labelFrom ? (
        <span className="clip">{label}</span>
      ) : (
        <span className="sr-only">{label}</span>
      )}
    </button>
  )
}
