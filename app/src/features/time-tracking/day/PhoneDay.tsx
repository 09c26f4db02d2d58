import { toDay } from '@common/wallTime'
import { ChevronLeft, ChevronRight, Clapperboard, History, Send, SlidersHorizontal } from 'lucide-react'
import { type KeyboardEvent, useState } from 'react'
import { dayTypeName, isComputed, isDayOfWork } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { useSwipeSideways } from '@/shared/hooks/ui/useSwipeSideways'
import { showToast } from '@/shared/services/showToast'
import { weekNumber, weekOf } from '@/shared/utils/calendarDays'
import { likeDayBefore, takeOverDay } from '../dayEdits'
import { LockNote } from '../hand-in/LockNote'
import { isLocked } from '../hand-in/weekReview'
import { useCurrencySign, useFigures } from '../useFigures'
import { calledTime } from './calledTime'
import { TimeFields } from './DayFields'
import type { DayPanelProps } from './DayPanel'
import './PhoneDay.css'

interface PhoneDayProps extends DayPanelProps {
  today: number
  onDay: (day: number) => void
  /** Opens the form with all about the day. */
  onOpen: () => void
}

/** Enter leads from one field to the next, and from the last one to "Save day". */
function leadOn(event: KeyboardEvent) {
  const { key, target, currentTarget } = event
  const fields = [...currentTarget.querySelectorAll('input')]
  const place = fields.indexOf(target as HTMLInputElement)
  if (key !== 'Enter' || place < 0) return
  event.preventDefault() // or the same key would press the button, too
  const next = fields[place + 1] ?? currentTarget.parentElement?.querySelector<HTMLElement>('[data-saves]')
  if (next) next.focus()
  else fields[place]?.blur()
}

/** The chosen day where the thumb is. A day like the last one takes a single press. */
export function PhoneDay({ sheet, day, entry, today, week, onDay, onOpen }: PhoneDayProps) {
  const { t } = useTranslation()
  const { hours, money } = useFigures()
  const formats = useDayFormats()
  const currency = useCurrencySign(sheet)
  const isClosed = isLocked(week.review)
  const offlineReason = useOfflineReason()
  /** The day that was saved last: if it ends the week, that can be handed in now. */
  const [savedDay, setSavedDay] = useState<number | null>(null)
  /** The times with which a day was opened: as long as nobody changes them, it is saved, too. */
  const times = `${entry?.callTime}–${entry?.wrapTime}`
  const [opened, setOpened] = useState({ day, times })
  if (opened.day !== day) setOpened({ day, times })
  const isUnchanged = opened.times === times
  const isSaved = savedDay === day || isUnchanged
  const computed = entry && isComputed(entry) ? entry : null
  // Whoever notes a whole week afterwards still goes from day to day.
  const isWeekDone = week.isNoted || (week.isOver && computed && isUnchanged)
  const endsWeek = !!entry && !!isWeekDone && !!week.onHandIn
  const swipe = useSwipeSideways((step) => onDay(day + step))
  const date = toDay(day)
  const before = isClosed ? undefined : likeDayBefore(sheet.id, date, entry)
  const called = entry || isClosed ? '' : calledTime(sheet, date)
  const dayName = `${formats.weekday(day)} ${Number(date.slice(8))}`
  const type = entry && !isDayOfWork(entry.dayType) ? dayTypeName(t, entry.dayType) : ''
  return (
    <section className="phone-day ui-docked-form" {...swipe} aria-label={formats.full(day)}>
      <div className="head">
        <IconButton
          icon={ChevronLeft}
          label={t('timeTracking.day.previous', 'Previous day')}
          onClick={() => onDay(day - 1)}
        />
        <b className="grow clip">
          {day === today ? t('timeTracking.day.today', 'Today, {day}', { day: dayName }) : dayName}
        </b>
        <span>
          {computed && computed.netHours > 0 ? <b>{hours(computed.netHours)} h</b> : type}{' '}
          {computed && computed.totalEarnings > 0 && `${money(computed.totalEarnings)} ${currency}`}
        </span>
        <IconButton
          icon={ChevronRight}
          label={t('timeTracking.day.next', 'Next day')}
          onClick={() => onDay(day + 1)}
        />
      </div>
      <LockNote sheet={sheet} {...week} />
      {!isClosed && (
        // biome-ignore lint/a11y/noStaticElementInteractions: keys that bubble up from its fields
        <div className="fields" onKeyDown={leadOn}>
          <TimeFields key={day} sheet={sheet} day={day} entry={entry} />
        </div>
      )}
      <div className="buttons">
        <Button icon={SlidersHorizontal} onClick={onOpen}>
          {t('timeTracking.day.details', 'Details')}
        </Button>
        {before ? (
          <Button
            variant="primary"
            icon={History}
            meaning={`${date} like`}
            onClick={() => {
              takeOverDay(t, sheet.id, date, before, dayName)
              setSavedDay(day)
            }}
          >
            {t('timeTracking.day.likeBefore', 'Like the day before')}
          </Button>
        ) : called ? (
          <Button
            variant="primary"
            icon={Clapperboard}
            meaning={`${date} called`}
            onClick={() => takeOverDay(t, sheet.id, date, { callTime: called }, dayName)}
          >
            {t('timeTracking.day.asCalled', 'Called for {time}', { time: called })}
          </Button>
        ) : isClosed ? null : endsWeek && isSaved ? (
          <Button
            variant="primary"
            icon={Send}
            // A double tap on "Save day" must not hand anything in.
            meaning={`${date} hand in`}
            busy={week.isBusy}
            disabledReason={offlineReason}
            onClick={week.onHandIn}
          >
            {t('timeTracking.handIn.action', 'Hand in week {number}', { number: weekNumber(weekOf(day)) })}
          </Button>
        ) : (
          <Button
            data-saves
            variant="primary"
            meaning={`${date} save`}
            onClick={() => {
              if (entry) {
                showToast({
                  type: 'success',
                  topic: 'timesheet-day',
                  message: t('timeTracking.day.saved', '{day} saved', { day: dayName }),
                })
              }
              setSavedDay(day)
              // Nobody has worked tomorrow yet, and it may lie in a month that has no timesheet to export.
              if (day !== today && !endsWeek) onDay(day + 1)
            }}
          >
            {t('timeTracking.day.save', 'Save day')}
          </Button>
        )}
      </div>
    </section>
  )
}
