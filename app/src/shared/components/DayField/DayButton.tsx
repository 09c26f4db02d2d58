import { type ReactNode, use, useState } from 'react'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { Popover } from '../Popover'
import { DayCalendar } from './DayCalendar'
import './DayField.css'

interface DayButtonProps {
  /** What a press does, such as "Edit due date". */
  title: string
  /** The accessible name, where the title lacks the day. */
  label?: string
  /** "YYYY-MM-DD", or the empty text. */
  value: string
  onChange: (day: string) => void
  children: ReactNode
}

/** A day in a row, where a field would be too much: a press opens the calendar, on phones the device's own. */
export function DayButton({ title, label = title, value, onChange, children }: DayButtonProps) {
  const isTouch = useMediaQuery('(pointer: coarse)')
  const [isOpen, setIsOpen] = useState(false)
  if (use(ReadOnly)) return <span className="ui-day-button">{children}</span>
  if (isTouch) {
    return (
      <span className="ui-day-button is-picked">
        {children}
        <input
          type="date"
          max="9999-12-31"
          aria-label={label}
          value={value}
          onChange={({ target }) => onChange(target.value)}
        />
      </span>
    )
  }
  return (
    <Popover
      label={title}
      className="ui-day-panel"
      isOpen={isOpen}
      onOpenChange={setIsOpen}
      trigger={
        <button type="button" className="ui-day-button" title={title} aria-label={label}>
          {children}
        </button>
      }
    >
      <DayCalendar
        value={value}
        onChoose={(day) => {
          onChange(day)
          setIsOpen(false)
        }}
      />
    </Popover>
  )
}
