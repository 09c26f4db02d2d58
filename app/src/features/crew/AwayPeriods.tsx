/*
 * Edits a list of periods in which somebody is away. The component keeps no state of its own: each
 * change builds a new list from `periods`, gives it to `onChange`, and shows when the parent
 * passes it back.
 */
import { Plus } from 'lucide-react'
import { useTranslation } from '@/i18n'
import { Button, DeleteButton } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import type { DatePeriod } from '@/types'

interface AwayPeriodsProps {
  periods: readonly DatePeriod[]
  /**
   * Gets the whole list, not just the changed period. A period added by the button arrives with an
   * empty start and end, so receivers have to cope with unfinished ones.
   */
  onChange: (periods: DatePeriod[]) => void
}

/** When somebody can't come: the days, call sheets and double bookings leave them out then. */
export function AwayPeriods({ periods, onChange }: AwayPeriodsProps) {
  const { t } = useTranslation()
  // Replaces one period by its index and leaves the others as the same objects: `set(1, { end:
  // '2027-01-14' })` changes only the end of the second.
  const set = (index: number, fields: Partial<DatePeriod>) =>
    onChange(periods.map((period, place) => (place === index ? { ...period, ...fields } : period)))
  return (
    <>
      {periods.map(({ start, end }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: a period is its place while it is typed
        <div key={index} className="period">
          <DayField
            label={t('project.crew.awayFrom', 'Away from')}
            value={start}
            onChange={(next) => set(index, { start: next })}
          />
          <DayField
            label={t('project.crew.awayUntil', 'Until')}
            value={end}
            min={start}
            onChange={(next) => set(index, { end: next })}
          />
          <DeleteButton
            label={t('project.crew.removeAway', 'Remove days away')}
            onDelete={() => onChange(periods.filter((_, place) => place !== index))}
          />
        </div>
      ))}
      <Button data-edits icon={Plus} onClick={() => onChange([...periods, { start: '', end: '' }])}>
        {t('project.crew.addAway', 'Add days away')}
      </Button>
    </>
  )
}
