import { twoDigits } from '@common/wallTime'
import { type KeyboardEvent, useId, useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { Button } from '../Button'
import { firstTime, formatTime, parseTime } from './timeInputUtils'
import './TimeWheels.css'

interface TimeWheelsProps {
  value: string
  onChange: (value: string) => void
  minuteStep: number
  onClose: () => void
}

const hours = Array.from({ length: 24 }, (_, hour) => hour)

/** Hours and minutes to turn by thumb, mouse or keys. What stands in the middle holds at once. */
export function TimeWheels({ value, onChange, minuteStep, onClose }: TimeWheelsProps) {
  const { t } = useTranslation()
  const time = parseTime(value) ?? firstTime
  // 06:47 stays what it is in steps of five, and at hand until the wheels close.
  const [minutes] = useState(() => {
    const steps = Array.from({ length: Math.ceil(60 / minuteStep) }, (_, index) => index * minuteStep)
    return steps.includes(time.m) ? steps : [...steps, time.m].sort((a, b) => a - b)
  })
  const [before] = useState(value)
  const take = (next: Partial<typeof time>) => {
    const text = formatTime({ ...time, ...next })
    if (text !== value) onChange(text)
  }
  const finish = () => {
    take({})
    onClose()
  }
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: hears the keys of the wheels inside it
    <div
      className="ui-wheels"
      onKeyDown={({ key, currentTarget }) => {
        // The panel closes by itself; as everywhere, the field gets back what stood there.
        if (key === 'Escape' && before !== value) onChange(before)
        const [hour, minute] = currentTarget.querySelectorAll<HTMLElement>('[role=listbox]')
        if (key === 'ArrowLeft') hour?.focus()
        if (key === 'ArrowRight') minute?.focus()
      }}
    >
      <Wheel
        label={t('ui.time.hour', 'Hour')}
        values={hours}
        value={time.h}
        onChange={(h) => take({ h })}
        onEnter={finish}
      />
      <b aria-hidden>:</b>
      <Wheel
        label={t('ui.time.minute', 'Minute')}
        values={minutes}
        value={time.m}
        onChange={(m) => take({ m })}
        onEnter={finish}
      />
      <Button onClick={finish}>{t('ui.time.done', 'Done')}</Button>
    </div>
  )
}

interface WheelProps {
  label: string
  values: readonly number[]
  value: number
  onChange: (value: number) => void
  onEnter: () => void
}

const rowHeight = (wheel: HTMLElement) => wheel.querySelector<HTMLElement>('[role=option]')?.offsetHeight || 1

function Wheel({ label, values, value, onChange, onEnter }: WheelProps) {
  const id = useId()
  const ref = useRef<HTMLDivElement>(null)
  const index = values.indexOf(value)

  useLayoutEffect(() => {
    const wheel = ref.current
    if (!wheel) return
    const height = rowHeight(wheel)
    // A wheel that a thumb turns is left alone: that is where the value came from.
    if (Math.round(wheel.scrollTop / height) !== index) wheel.scrollTop = index * height
  }, [index])

  const handleKeyDown = (event: KeyboardEvent<HTMLDivElement>) => {
    const last = values.length - 1
    const targets: Record<string, number> = {
      ArrowUp: index ? index - 1 : last,
      ArrowDown: index < last ? index + 1 : 0,
      Home: 0,
      End: last,
    }
    const target = targets[event.key]
    if (target !== undefined) onChange(values[target] ?? value)
    else if (event.key === 'Enter') onEnter()
    else return
    event.preventDefault()
  }

  return (
    <div
      ref={ref}
      role="listbox"
      tabIndex={0}
      aria-label={label}
      aria-activedescendant={`${id}-${value}`}
      onKeyDown={handleKeyDown}
      onScroll={({ currentTarget }) => {
        const next = values[Math.round(currentTarget.scrollTop / rowHeight(currentTarget))]
        if (next !== undefined && next !== value) onChange(next)
      }}
    >
      {values.map((entry) => (
        // biome-ignore lint/a11y/useKeyWithClickEvents: the wheel has the keys
        <div
          key={entry}
          id={`${id}-${entry}`}
          role="option"
          aria-selected={entry === value}
          tabIndex={-1}
          onClick={() => onChange(entry)}
        >
          {twoDigits(entry)}
        </div>
      ))}
    </div>
  )
}
