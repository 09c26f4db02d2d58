/*
 * Holds the fields that the list and the drawer share for a day: its kind, and call, wrap and
 * break. They keep no state of their own: each change goes to `writeDay`, and the value shown is
 * the one that comes back with the entry. The kind is a memoized field with plain props, whereas
 * the times take the whole entry and are redrawn with it.
 */
import { toDay } from '@common/wallTime'
import { memo } from 'react'
import type { TimesheetProject } from '@/data/records/timesheetProjects'
import { dayTypeNames, dayTypes, hasTimes, isComputed } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Select, TextField, TimeInput } from '@/shared/components'
import { type DayFields as Fields, writeDay } from '../dayEdits'
import type { AnyEntry } from '../useTimesheet'

export interface DayProps {
  sheet: TimesheetProject
  /**
   * Turned into the date text with `toDay` wherever the day is written.
   */
  day: number
  entry?: AnyEntry
  /** Follows the journey that begins on this day; missing while there is one. */
  onBeginTrip?: (entry: AnyEntry) => void
}

/**
 * Takes the id and the kind instead of sheet and entry, because new objects on each typed time
 * would defeat the memo.
 */
interface DayTypeFieldProps extends Pick<DayProps, 'day'> {
  sheetId: string
  dayType: string
  className?: string
}

/** The kind of day. Typed times don't draw this field anew. */
export const DayTypeField = memo(function DayTypeField({
  sheetId,
  day,
  dayType,
  className,
}: DayTypeFieldProps) {
  const { t } = useTranslation()
  const names = dayTypeNames(t)
  return (
    <Select
      className={className}
      label={t('timeTracking.day.type', 'Kind')}
      value={dayType}
      onChange={(next) => writeDay(sheetId, toDay(day), { dayType: next })}
      options={dayTypes.map((value) => ({ value, label: names[value] }))}
    />
  )
})

/** Call, wrap and break: all that a usual day needs. What is typed holds at once. */
export function TimeFields({ sheet, day, entry }: DayProps) {
  const { t } = useTranslation()
  // Kinds of day without times show none of these fields, nor the hint about missing ones.
  if (!hasTimes(entry?.dayType)) return null
  const write = (fields: Fields) => writeDay(sheet.id, toDay(day), fields)
  const { pauseMinutes, callTime, wrapTime } = entry ?? {}
  // The break that the calculation took off. It appears only as a placeholder while nothing is
  // typed: with 45 computed and no `pauseMinutes` the field is empty and hints at 45. A result of
  // 0 gives no hint.
  const deducted = entry && isComputed(entry) ? entry.breakMinutes : 0
  return (
    <>
      <TimeInput
        label={t('timeTracking.day.call', 'Call')}
        className="call"
        value={callTime ?? ''}
        onChange={(time) => write({ callTime: time })}
      />
      <TimeInput
        label={t('timeTracking.day.wrap', 'Wrap')}
        value={wrapTime ?? ''}
        onChange={(time) => write({ wrapTime: time })}
      />
      <TextField
        label={t('timeTracking.day.break', 'Break')}
        className="break"
        inputMode="numeric"
        autoComplete="off"
        placeholder={deducted ? String(deducted) : ''}
        suffix={t('timeTracking.day.minutes', 'min')}
        value={typeof pauseMinutes === 'number' ? String(pauseMinutes) : ''}
        onFocus={(event) => event.target.select()}
        onChange={(text) => {
          // Keeps digits only, at most three: “1234” becomes 123 and “-45” becomes 45. An emptied
          // field is stored as null, which brings the placeholder back, while a typed 0 is kept as
          // a number and shown as 0.
          const digits = text.replace(/\D/g, '').slice(0, 3)
          write({ pauseMinutes: digits ? Number(digits) : null })
        }}
      />
      {entry && !(callTime && wrapTime) && (
        <p className="lacks-time ui-field-hint">
          {callTime
            ? t('timeTracking.day.noWrap', 'Without a wrap the day counts, but pays nothing.')
            : wrapTime
              ? t('timeTracking.day.noCall', 'Without a call the day counts, but pays nothing.')
              : t('timeTracking.day.noTimes', 'Without times the day counts, but pays nothing.')}
        </p>
      )}
    </>
  )
}
