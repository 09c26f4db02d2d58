/*
 * Edits the first and last day of a rental in the draft, and keeps the last from falling before
 * the first when the first is changed. On a touch screen the length can be picked instead, which
 * is turned into a last day; elsewhere it is just displayed.
 */
import { dayNumber, toDay } from '@common/wallTime'
import { useRef } from 'react'
import { rentalDaysOf } from '@/data/rental'
import { useTranslation } from '@/i18n'
import { EnterLeadsOn, Segmented } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { PeriodLength } from '@/shared/components/PeriodLength'
import type { Draft } from '@/shared/hooks/forms/useDraft'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import type { SubrentalValues } from './subrentalValues'
import { useFirstField } from './useFirstField'

/**
 * In days, with both ends counted: 7 from the 2nd gives 2 + 7 - 1, the 8th.
 */
const usualLengths = [1, 2, 3, 7]

/** Asks for the days that are charged. */
export function PeriodStep({ form }: { form: Draft<SubrentalValues> }) {
  const { t, tPlural } = useTranslation()
  const isTouch = useMediaQuery('(pointer: coarse)')
  const first = useRef<HTMLDivElement>(null)
  useFirstField(first)
  const { start_date: start = '', end_date: end = '' } = form.values
  /** Enter leads on from the first day: it would save a rental of a single one, before anybody chose the last. */
  const leadOn = (field: HTMLInputElement) => {
    // Relies on the two day fields holding the first two inputs in here; another input before them
    // would break this.
    const [firstDay, lastDay] = first.current?.querySelectorAll('input') ?? []
    // A missing last day counts as a single day too, because choosing the first day fills it in.
    const isSingle = !end || end === start
    if (field !== firstDay || !isSingle) return false
    lastDay?.focus()
    return true
  }
  // The onChange of the first day stands after the spread to replace the one from form.field. With
  // the 5th as last day, choosing the 10th moves the last day to the 10th, while the 12th would
  // stay. Clearing the first day leaves the last as it is.
  return (
    <EnterLeadsOn ref={first} className="subrental-fields" onEnter={leadOn}>
      <DayField
        label={t('subrentals.form.firstDay', 'First day')}
        {...form.field('start_date')}
        onChange={(day) =>
          form.set({ start_date: day, ...((!end || end < day) && day && { end_date: day }) })
        }
      />
      <DayField label={t('subrentals.form.lastDay', 'Last day')} min={start} {...form.field('end_date')} />
      {isTouch && start ? (
        // The device's calendar takes two or three presses for a day, and knows no "+2".
        <Segmented
          className="whole"
          label={t('subrentals.form.length', 'How long')}
          value={end && String(dayNumber(end) - dayNumber(start) + 1)}
          onChange={(days) => form.set({ end_date: toDay(dayNumber(start) + Number(days) - 1) })}
          segments={usualLengths.map((days) => ({
            value: String(days),
            label: tPlural('subrentals.price.count', days, { one: '{count} day', other: '{count} days' }),
          }))}
        />
      ) : (
        <PeriodLength start={start} end={end} />
      )}
      {rentalDaysOf(form.values) > 0 && (
        <p className="whole muted">
          {t('subrentals.form.bothDays', 'The first and the last day both count.')}
        </p>
      )}
    </EnterLeadsOn>
  )
}
