import { dayNumber, toDay } from '@common/wallTime'
import { use, useState } from 'react'
import type { AgreedDay } from '@/data/contracts'
import { type Translate, useTranslation } from '@/i18n'
import { Segmented, TextField } from '@/shared/components'
import { ReadOnly } from '@/shared/contexts/readOnly'
import { useDayFormats } from '@/shared/hooks/ui/useDayFormats'
import { isWeekend, weekOf } from '@/shared/utils/calendarDays'
import { classNames } from '@/shared/utils/classNames'
import { generateId } from '@/shared/utils/generateId'
import './DaySchedule.css'

type DayType = AgreedDay['type']

const typeLabels = (t: Translate): Record<DayType, string> => ({
  prep: t('contracts.prep', 'Prep'),
  shooting: t('contracts.shooting', 'Shooting'),
  strike: t('contracts.strike', 'Strike'),
  travel: t('contracts.travel', 'Travel'),
})

/** Longer periods are a slip of the year. */
const mostWeeks = 80

const daysFrom = (monday: number) => Array.from({ length: 7 }, (_, place) => monday + place)

interface DayScheduleProps {
  start: string
  end: string
  days: readonly AgreedDay[]
  onChange: (days: AgreedDay[]) => void
}

/** The days that both sides agree on, a week in each row. A press agrees on one, a second one takes it out. */
export function DaySchedule({ start, end, days, onChange }: DayScheduleProps) {
  const { t } = useTranslation()
  const isReadOnly = use(ReadOnly)
  const { weekday, dayAndMonth, full } = useDayFormats()
  const [chosen, setChosen] = useState<string | null>(null)
  const labels = typeLabels(t)
  const dates = [start, end, ...days.map(({ date }) => date)].filter(Boolean).map(dayNumber)
  const first = weekOf(Math.min(...dates))
  const last = Math.max(...dates)
  const weekCount = Math.ceil((last - first + 1) / 7)
  if (!dates.length || weekCount > mostWeeks) {
    return (
      <p className="whole muted">
        {t(
          'contracts.daysNeedPeriod',
          'Enter the first and the last day, then choose the days between them.',
        )}
      </p>
    )
  }
  const entryOf = (date: string) => days.find((day) => day.date === date)
  const setDay = (date: string, fields: Partial<AgreedDay> | null) => {
    const others = days.filter((day) => day.date !== date)
    const entry = {
      id: generateId(),
      type: 'shooting' as const,
      notes: '',
      ...entryOf(date),
      date,
      ...fields,
    }
    onChange(fields ? [...others, entry].toSorted((a, b) => a.date.localeCompare(b.date)) : others)
  }
  const press = (date: string) => {
    if (!entryOf(date)) setDay(date, {})
    else if (chosen === date) setDay(date, null)
    setChosen(date)
  }
  const entry = chosen ? entryOf(chosen) : undefined
  const weeks = Array.from({ length: weekCount }, (_, week) => first + week * 7)
  return (
    <div className="whole contract-days">
      <table aria-label={t('contracts.days', 'Days')}>
        <thead>
          <tr>
            <td />
            {daysFrom(first).map((day) => (
              <th key={day} scope="col">
                {weekday(day).slice(0, 2)}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {weeks.map((monday) => (
            <tr key={monday}>
              <th scope="row">{dayAndMonth(monday)}</th>
              {daysFrom(monday).map((day) => {
                const date = toDay(day)
                const type = entryOf(date)?.type
                return (
                  <td key={date}>
                    <button
                      type="button"
                      className={classNames(isWeekend(day) && 'is-weekend', chosen === date && 'is-chosen')}
                      disabled={isReadOnly}
                      aria-pressed={type !== undefined}
                      aria-label={[full(day), type && labels[type]].filter(Boolean).join(', ')}
                      onClick={() => press(date)}
                    >
                      {Number(date.slice(8))}
                      {type && type !== 'shooting' && <small>{labels[type]}</small>}
                    </button>
                  </td>
                )
              })}
            </tr>
          ))}
        </tbody>
      </table>
      {chosen && entry && (
        <div className="chosen-day">
          <b>{full(dayNumber(chosen))}</b>
          <Segmented<DayType>
            label={t('contracts.dayType', 'Kind of day')}
            value={entry.type}
            onChange={(type) => setDay(chosen, { type })}
            segments={(['prep', 'shooting', 'strike', 'travel'] as const).map((value) => ({
              value,
              label: labels[value],
            }))}
          />
          <TextField
            aria-label={t('contracts.dayNotes', 'Note')}
            placeholder={t('contracts.dayNotes', 'Note')}
            autoComplete="off"
            value={entry.notes}
            onChange={(notes) => setDay(chosen, { notes })}
          />
        </div>
      )}
    </div>
  )
}
