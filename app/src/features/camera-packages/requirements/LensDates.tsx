/*
 * Shows the days of one lens on a button and edits them in a popover. The periods belong to the
 * parent: adding, changing and deleting each build a new array and pass it to onChange. An empty
 * list has a meaning of its own, namely that the lens is on set on all days.
 */
import { CalendarDays, Plus } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton, Popover } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { formatDateSpan } from '@/shared/utils/dates'
import type { DatePeriod } from '@/types'

interface LensDatesProps {
  lensName: string
  periods: readonly DatePeriod[] | undefined
  /** The shooting periods of the project: the first that is not there yet is proposed. */
  shootingPeriods: readonly DatePeriod[] | undefined
  /**
   * Gets the full new list; the array from the props is never changed in place.
   */
  onChange: (periods: DatePeriod[]) => void
}

/** The days on which a lens is on set. */
export function LensDates({ lensName, periods = [], shootingPeriods, onChange }: LensDatesProps) {
  const { t } = useTranslation()
  const add = () => {
    // Periods are compared by start alone. With shooting from the 1st and from the 10th, and a
    // lens period that starts on the 1st, the 10th is proposed, even if the first period's end was
    // edited.
    const next = shootingPeriods?.find(({ start }) => !periods.some((period) => period.start === start))
    // A shooting period without an end becomes a single day. When none is left to propose, both
    // dates are empty and are filled in by hand.
    onChange([...periods, { start: next?.start ?? '', end: next?.end || (next?.start ?? '') }])
  }
  const label = t('project.requirements.lenses.dates', 'Days of {name}', { name: lensName })
  // Periods that give no text, such as ones still without dates, are dropped, so no stray commas
  // appear.
  const days = periods.flatMap(({ start, end }) => formatDateSpan(start, end) || []).join(', ')
  return (
    <Popover
      label={label}
      align="end"
      trigger={
        <button
          type="button"
          className="ui-button quiet days"
          aria-label={days ? `${label}: ${days}` : label}
        >
          <CalendarDays />
          {days}
        </button>
      }
    >
      {periods.length === 0 && (
        <p className="secondary">{t('project.requirements.lenses.always', 'On set on all days.')}</p>
      )}
      {periods.map((period, index) => {
        // Replaces one period by its place and keeps the fields that weren't edited.
        const set = (fields: Partial<DatePeriod>) => onChange(periods.with(index, { ...period, ...fields }))
        return (
          // biome-ignore lint/suspicious/noArrayIndexKey: a period has no identity but its place
          <div key={index} className="line items-end">
            <DayField
              className="grow"
              label={t('project.requirements.lenses.from', 'From')}
              value={period.start}
              max={period.end || undefined}
              onChange={(start) => set({ start })}
            />
            <DayField
              className="grow"
              label={t('project.requirements.lenses.until', 'Until')}
              value={period.end}
              min={period.start || undefined}
              onChange={(end) => set({ end })}
            />
            <DeleteButton
              label={t('project.requirements.lenses.deleteDates', 'Delete these days')}
              onDelete={() => onChange(periods.toSpliced(index, 1))}
            />
          </div>
        )
      })}
      <Button data-edits icon={Plus} onClick={add}>
        {t('project.requirements.lenses.addDates', 'Add days')}
      </Button>
    </Popover>
  )
}
