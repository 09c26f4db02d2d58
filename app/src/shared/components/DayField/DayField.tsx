import { dayNumber, toDay } from '@common/wallTime'
import { Calendar } from 'lucide-react'
import { type ComponentProps, type KeyboardEvent, use, useLayoutEffect, useRef, useState } from 'react'
import { useTranslation } from '@/i18n'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { monthFrom } from '@/shared/utils/calendarDays'
import { classNames } from '@/shared/utils/classNames'
import { formatWeekday, toIsoDay } from '@/shared/utils/dates'
import { holdSubmit } from '@/shared/utils/holdSubmit'
import { FieldPanel } from '../FieldPanel'
import { TextField } from '../TextField'
import { DayCalendar } from './DayCalendar'
import { type DayLimits, readDay } from './readDay'
import './DayField.css'

type OfTextField = Omit<
  ComponentProps<typeof TextField>,
  'ref' | 'type' | 'onFocus' | 'onBlur' | 'onKeyDown' | 'suffix' | 'min' | 'max'
>

interface DayFieldProps extends OfTextField, DayLimits {}

/**
 * A calendar day ("YYYY-MM-DD"), written "Mon 14.12.2026" in each language and browser. Half-typed days are kept here
 * until they are whole, and one that does not exist gives way to the day that stood there: the record never loses a
 * date to a slip of the finger.
 */
export function DayField(props: DayFieldProps) {
  const isTouch = useMediaQuery('(pointer: coarse)')
  return isTouch ? <PickedDay {...props} /> : <TypedDay {...props} />
}

/** Keys and the calendar ask as typing does: a page that can only be read refuses all three. */
const mayChange = (input: HTMLInputElement | null) =>
  !!input?.dispatchEvent(new InputEvent('beforeinput', { bubbles: true, cancelable: true }))

/** Room for a text and the caret, so that the day which is meant follows it. Dots and blanks are half as wide as digits. */
const widthOf = (text: string) => `${text.length - (text.match(/[. ]/g)?.length ?? 0) / 2 + 0.5}ch`

/** Between strokes only few regions write the month first: in London 5/1 is in January, in Los Angeles in May. */
function isDayFirst(locale: string): boolean {
  const order = new Intl.DateTimeFormat(navigator.language).formatToParts(0).map(({ type }) => type)
  return locale === 'de' || order.indexOf('day') < order.indexOf('month')
}

/** "14.12" is enough. ↑ ↓ move by a day, with Shift by a week; Alt with ↓ opens the calendar. */
function TypedDay({ value: given, onChange, min, max, className, error, ...rest }: DayFieldProps) {
  const { t, locale } = useTranslation()
  const formats = useDayFormats()
  const value = given ?? ''
  const input = useRef<HTMLInputElement>(null)
  /** Null while nobody types: then the field follows the value, which another device may change. */
  const [typed, setTyped] = useState<string | null>(null)
  /** The day that was typed last, and was refused. */
  const [refused, setRefused] = useState('')
  const [isOpen, setIsOpen] = useState(false)

  const read = (text: string) => readDay(text, { near: value, min, max, isDayFirst: isDayFirst(locale) })
  const reading = typed ? read(typed) : null
  const text = typed ?? formatWeekday(value, locale)
  const meant = formatWeekday(reading?.day, locale)
  const isReadOnly = use(ReadOnly)
  const isLocked = Boolean(isReadOnly || rest.disabled || rest.readOnly || rest.lockedBy)

  // What is typed next replaces the whole day, also after a step.
  useLayoutEffect(() => {
    if (typed === null && text && document.activeElement === input.current) input.current?.select()
  }, [typed, text])

  const commit = (day: string) => {
    setTyped(null)
    setRefused('')
    if (day !== value) onChange(day)
  }
  /** Whether what was typed is a day, or nothing. */
  const finish = (): boolean => {
    if (typed === null) return true
    const day = typed.trim() ? reading?.day : ''
    commit(day ?? value)
    if (day === undefined || day === null) setRefused(typed)
    return day !== undefined && day !== null
  }
  const step = (days: number) => {
    const from = reading?.day ?? value
    const next = from ? toDay(dayNumber(from) + days) : toIsoDay()
    if (min && next < min) commit(min)
    else commit(max && next > max ? max : next)
  }
  const handleKeyDown = (event: KeyboardEvent<HTMLInputElement>) => {
    const direction = { ArrowUp: 1, ArrowDown: -1 }[event.key]
    // A form must not be saved with the former day in the place of one that could not be read.
    if (event.key === 'Enter' && !finish()) event.preventDefault()
    if (!direction || isLocked) return
    event.preventDefault()
    if (!mayChange(input.current)) return
    if (event.altKey) setIsOpen(true)
    else step(direction * (event.shiftKey ? 7 : 1))
  }

  const wrong = typed === null && refused ? read(refused) : reading
  const problem = wrong?.day === null && {
    month: formats.monthName(wrong.month),
    count: monthFrom(wrong.month, 1) - wrong.month,
  }
  const ownError = problem
    ? t('ui.day.tooLong', '{month} has {count} days.', problem)
    : refused && typed === null && t('ui.day.unreadable', 'Type a day such as 14.12.')
  return (
    <TextField
      placeholder={isReadOnly ? '–' : t('ui.day.example', 'e.g. 14.12.')}
      autoComplete="off"
      {...rest}
      ref={input}
      className={classNames('ui-day', className)}
      error={ownError || error}
      value={text}
      style={meant && meant !== text ? { flex: 'none', width: widthOf(text) } : { minWidth: widthOf(text) }}
      onChange={(next) => {
        setTyped(next)
        setRefused('')
        const whole = read(next)
        if (whole?.isWhole && whole.day && whole.day !== value) onChange(whole.day)
      }}
      onFocus={({ target }) => target.select()}
      onBlur={({ target }) => {
        if (!finish()) holdSubmit(target)
      }}
      onKeyDown={handleKeyDown}
      suffix={
        <>
          {meant && meant !== text && <span className="meant">→ {meant}</span>}
          <FieldPanel
            icon={Calendar}
            label={t('ui.day.open', 'Open calendar')}
            className="ui-day-panel"
            isOpen={isOpen}
            onOpenChange={(next) => setIsOpen(next && mayChange(input.current))}
            disabled={isLocked}
          >
            {isOpen && (
              <DayCalendar
                {...{ value, min, max }}
                onChoose={(day) => {
                  commit(day)
                  setIsOpen(false)
                }}
              />
            )}
          </FieldPanel>
        </>
      }
    />
  )
}

/** The device's own calendar, opened by a press on the field, which shows the day as everywhere. */
function PickedDay({ value: given, onChange, placeholder, className, max, ...rest }: DayFieldProps) {
  const { t, locale } = useTranslation()
  const value = given ?? ''
  const isReadOnly = use(ReadOnly)
  const [picked, setPicked] = useState<string | null>(null)
  const text = formatWeekday(picked ?? value, locale)
  /** A year on its way reads 0002, 0020, 0202. */
  const isWhole = (day: string) => day >= '1900'
  return (
    <TextField
      {...rest}
      type="date"
      max={max ?? '9999-12-31'} // Without a last day, browsers take years of six digits.
      className={classNames('ui-day is-picked', className)}
      value={picked ?? value}
      onChange={(day) => {
        setPicked(isWhole(day) ? null : day)
        if (isWhole(day)) onChange(day)
      }}
      onBlur={({ currentTarget }) => {
        if (picked === '' && value && !currentTarget.validity.badInput) onChange('')
        setPicked(null)
      }}
      suffix={
        <>
          <span className={text ? 'text' : 'text is-empty'}>
            {text || (isReadOnly ? '–' : (placeholder ?? t('ui.day.none', 'Choose a day')))}
          </span>
          <Calendar />
        </>
      }
    />
  )
}
