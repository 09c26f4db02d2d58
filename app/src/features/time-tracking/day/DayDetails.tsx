/*
 * Draws the less common fields of one day and writes each change at once through `writeDay`, with
 * no save step. The kind of day decides which parts appear: breaks for a day of work, times and
 * destination for a journey. Amounts and notes are split off into memoized parts that get plain
 * values instead of the entry, so a change of times leaves them alone. Breaks are edited as a
 * whole list, which replaces the older single break and the typed sum.
 */
import { toDay } from '@common/wallTime'
import { Luggage, Plus, Trash2 } from 'lucide-react'
import { memo } from 'react'
import { collectBreaks, isDayOfWork, isTravelDay } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Button, Checkbox, IconButton, TextArea, TextField, TimeInput } from '@/shared/components'
import { AmountField } from '@/shared/components/AmountField'
import { oncePerPress } from '@/shared/hooks/ui/useSteadyPress'
import { type DayFields, writeDay } from '../dayEdits'
import { DayGear } from '../gear/DayGear'
import { kindOfDay } from '../plannedKind'
import { DayExpenses } from './DayExpenses'
import type { DayProps } from './DayFields'
import './DayDetails.css'

/** What only some days need: breaks with their times, money besides the pay, and notes. */
export function DayDetails({ sheet, day, entry, onBeginTrip }: DayProps) {
  // The checkbox for a missing break needs a call time and is left out only where the conditions
  // set `mealPenalties` to false; sheets without that setting still show it.
  const { t } = useTranslation()
  const write = (fields: DayFields) => writeDay(sheet.id, toDay(day), fields)
  // Asked even where the day has no entry yet, so a day of work can be given breaks before
  // anything else is typed. Parts that need the entry itself, such as expenses and the start of a
  // trip, check for it separately.
  const kind = kindOfDay(sheet.id, toDay(day), entry)
  // Notes fall back to an empty text, so that the text area keeps a controlled value on a day
  // without an entry.
  const { perDiem, mileageKm, cateringDeduction, notes = '' } = entry ?? {}
  return (
    <div className="day-details">
      {isDayOfWork(kind) && <TimedBreaks sheet={sheet} day={day} entry={entry} />}
      {isTravelDay(kind) && (
        <div className="journey">
          <TimeInput
            label={t('timeTracking.day.travelStart', 'Journey from')}
            value={entry?.travelStart ?? ''}
            onChange={(travelStart) => write({ travelStart })}
          />
          <TextField
            label={t('timeTracking.day.arrival', 'Destination')}
            value={entry?.arrivalLocation ?? ''}
            onChange={(arrivalLocation) => write({ arrivalLocation })}
          />
        </div>
      )}
      {entry && onBeginTrip && isTravelDay(kind) && (
        <Button icon={Luggage} onClick={() => onBeginTrip(entry)}>
          {t('timeTracking.trip.begin', 'Begin trip with per diems')}
        </Button>
      )}
      <Amounts sheetId={sheet.id} {...{ day, perDiem, mileageKm, cateringDeduction }} />
      <DayGear sheet={sheet} day={day} usage={entry?.gearUsage} />
      {entry && <DayExpenses entryId={entry.id} date={entry.date} projectId={sheet.linkedProjectId} />}
      <Notes sheetId={sheet.id} day={day} notes={notes} />
      {isDayOfWork(kind) && entry?.callTime && sheet.conditions?.mealPenalties !== false && (
        <Checkbox
          checked={entry.forceMealPenalty === true}
          onChange={() => write({ forceMealPenalty: !entry.forceMealPenalty })}
        >
          {t('timeTracking.day.noBreak', 'There was no proper break')}
        </Checkbox>
      )}
    </div>
  )
}

interface PartProps {
  /**
   * The id instead of the sheet: a string compares equal after a change to the sheet, where a new
   * object would defeat the memo.
   */
  sheetId: string
  day: number
}

/** Apart from the times, whose every step would draw it anew. */
const Amounts = memo(function Amounts({
  sheetId,
  day,
  perDiem,
  mileageKm,
  cateringDeduction,
}: PartProps & Pick<DayFields, 'perDiem' | 'mileageKm' | 'cateringDeduction'>) {
  const { t } = useTranslation()
  // The fields below show a stored 0 as empty and store an emptied field as 0. Negative input is
  // raised to 0 as well: -5 becomes 0, while 12.5 stays 12.5.
  const write = (fields: DayFields) => writeDay(sheetId, toDay(day), fields)
  return (
    <div className="three">
      <AmountField
        label={t('timeTracking.pay.perDiem', 'Per diem')}
        value={perDiem || null}
        onChange={(value) => write({ perDiem: Math.max(0, value ?? 0) })}
      />
      <AmountField
        label={t('timeTracking.pay.mileage', 'Kilometers')}
        value={mileageKm || null}
        onChange={(value) => write({ mileageKm: Math.max(0, value ?? 0) })}
      />
      <AmountField
        label={t('timeTracking.pay.catering', 'Catering')}
        value={cateringDeduction || null}
        onChange={(value) => write({ cateringDeduction: Math.max(0, value ?? 0) })}
      />
    </div>
  )
})

/**
 * Takes the text alone, not the entry, so the memo holds while other fields of the day change.
 */
const Notes = memo(function Notes({ sheetId, day, notes }: PartProps & { notes: string }) {
  const { t } = useTranslation()
  return (
    <TextArea
      label={t('timeTracking.day.notes', 'Notes')}
      rows={2}
      value={notes}
      onChange={(next) => writeDay(sheetId, toDay(day), { notes: next })}
    />
  )
})

/**
 * Edits the breaks of a day as pairs of start and end. A new pair begins with two empty times, and
 * it is written at once, before either is filled in.
 */
function TimedBreaks({ sheet, day, entry }: DayProps) {
  const { t } = useTranslation()
  // A list of its own comes first. An entry without one, or with an empty one, shows what
  // `collectBreaks` finds in it, cut down to the two times that are stored. These are only shown
  // until the first edit, which writes the whole list into `breaks`.
  const breaks = entry?.breaks?.length
    ? entry.breaks
    : entry
      ? collectBreaks(entry).map(({ startTime, endTime }) => ({ startTime, endTime }))
      : []
  // A typed sum would hide the times.
  const write = (next: typeof breaks) =>
    writeDay(sheet.id, toDay(day), {
      breaks: next,
      breakStart: undefined,
      breakEnd: undefined,
      ...(next.length && { pauseMinutes: null }),
    })
  // Returns a handler for one field of one break. The others are passed on as they are, and the
  // changed one is copied, so the entry is not altered in place: with index 1 and `endTime`, only
  // the end of the second break gets the new time.
  const setTime = (index: number, field: 'startTime' | 'endTime') => (time: string) =>
    write(breaks.map((pause, place) => (place === index ? { ...pause, [field]: time } : pause)))
  return (
    <div className="breaks">
      {breaks.map(({ startTime, endTime }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a break is its place
        <div key={index}>
          <TimeInput
            aria-label={t('timeTracking.day.breakFrom', 'Break from')}
            value={startTime}
            onChange={setTime(index, 'startTime')}
          />
          <span className="muted">–</span>
          <TimeInput
            aria-label={t('timeTracking.day.breakTo', 'Break to')}
            value={endTime}
            onChange={setTime(index, 'endTime')}
          />
          <IconButton
            icon={Trash2}
            label={t('timeTracking.day.removeBreak', 'Remove break')}
            onClick={oncePerPress(() => write(breaks.filter((_, place) => place !== index)))}
          />
        </div>
      ))}
      <Button
        size="sm"
        variant="quiet"
        icon={Plus}
        onClick={() => write([...breaks, { startTime: '', endTime: '' }])}
      >
        {t('timeTracking.day.addBreak', 'Break with times')}
      </Button>
    </div>
  )
}
