/*
 * Draws the chosen day as an editable row, with its hours and pay beside the fields. Two shortcuts
 * fill it in: one takes over the day before, the other the time the person is called for. Both
 * write through `writeDay`, as the fields do, and the first can also be reached by key through
 * `useDayKeys`, which gets the key presses that bubble up to the row.
 */
import { toDay } from '@common/wallTime'
import { Clapperboard, History } from 'lucide-react'
import { hasTimes, isComputed } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button } from '@/shared/components'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { likeDayBefore, writeDay } from '../dayEdits'
import { kindOfDay } from '../plannedKind'
import { useFigures } from '../useFigures'
import { calledTime } from './calledTime'
import { type DayProps, DayTypeField, TimeFields } from './DayFields'
import { useDayKeys } from './useDayKeys'
import './DayForm.css'

/** The chosen day within the list: its row, with fields in place of the drawing. */
export function DayForm({ sheet, day, entry, onDay }: DayProps & { onDay: (day: number) => void }) {
  const { t } = useTranslation()
  const { hours, money } = useFigures()
  const formats = useDayFormats()
  // Hours and pay exist only on computed entries; for others, and for sums of 0, the two columns
  // stay empty.
  const computed = entry && isComputed(entry) ? entry : null
  const date = toDay(day)
  // Nothing is offered when this is empty: the button is not drawn, and the key does nothing.
  const before = likeDayBefore(sheet.id, date, entry)
  // Looked up only while the day has no call time and its kind has times, so a typed call is never
  // offered for replacement. The button is also left out when the day before would bring the same
  // time: with 08:00 in both, only “Like the day before” remains.
  const called = entry?.callTime || !hasTimes(entry?.dayType) ? '' : calledTime(sheet, date)
  const takeBefore = () => before && writeDay(sheet.id, date, before)
  const { form, onKeyDown } = useDayKeys({ day, onDay, onLikeBefore: takeBefore })
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: keys that bubble up from its fields
    <div className="time-form" ref={form} onKeyDown={onKeyDown} data-day={date} aria-current="date">
      <span className="date">
        <b>{Number(date.slice(8))}</b> {formats.weekday(day)}
      </span>
      <div className="fields">
        <TimeFields sheet={sheet} day={day} entry={entry} />
        <DayTypeField
          sheetId={sheet.id}
          day={day}
          dayType={kindOfDay(sheet.id, date, entry)}
          className="type"
        />
        {called && called !== before?.callTime && (
          <Button
            variant="quiet"
            icon={Clapperboard}
            onClick={() => writeDay(sheet.id, date, { callTime: called })}
          >
            {t('timeTracking.day.asCalled', 'Called for {time}', { time: called })}
          </Button>
        )}
        {before && (
          <Button variant="quiet" icon={History} onClick={takeBefore}>
            {t('timeTracking.day.likeBefore', 'Like the day before')}
          </Button>
        )}
      </div>
      <span className="hours">{computed && computed.netHours > 0 && hours(computed.netHours)}</span>
      <span className="pay">{computed && computed.totalEarnings > 0 && money(computed.totalEarnings)}</span>
    </div>
  )
}
