import { dayNumber, toDay } from '@common/wallTime'
import { Plus, X } from 'lucide-react'
import { useRef, useState } from 'react'
import { projectDates } from '@/data/collab/fieldGroups/entityIds'
import { normalizeShootSchedule } from '@/data/normalizers'
import { isTooLong } from '@/data/projects'
import { type Translate, translatePlural } from '@/i18n'
import { Button, IconButton } from '@/shared/components'
import { CoEdited } from '@/shared/components/collab/CoEdited'
import { DayField } from '@/shared/components/DayField'
import { PeriodLength } from '@/shared/components/PeriodLength'
import { classNames } from '@/shared/utils/classNames'
import type { SchedulePeriod, ShootSchedule } from '@/types'
import './ShootScheduleFields.css'

type ListKey = 'prepPeriods' | 'shootingPeriods' | 'returnDays'

interface ShootScheduleFieldsProps {
  readOnly?: boolean
  t: Translate
  schedule: ShootSchedule | undefined
  onChange: (schedule: ShootSchedule) => void
  /** How many shooting days a period has, where some of its days are free. */
  countShootingDays?: (period: SchedulePeriod) => number
  className?: string
}

/** Leaves out the rows that only offer a field: once they are kept, the days that two devices add there can't be joined. */
function withoutBlanks(schedule: ShootSchedule): ShootSchedule {
  const written = (periods: readonly SchedulePeriod[]) => periods.filter(({ id, start }) => id || start)
  return {
    ...schedule,
    prepPeriods: written(schedule.prepPeriods),
    shootingPeriods: written(schedule.shootingPeriods),
    returnDays: written(schedule.returnDays),
  }
}

/** When gear is prepared, used and given back. Every change answers the whole schedule. */
export function ShootScheduleFields({
  t,
  schedule,
  onChange,
  countShootingDays,
  className,
  readOnly = false,
}: ShootScheduleFieldsProps) {
  const periods = normalizeShootSchedule(schedule)
  const groups: { key: ListKey; label: string }[] = [
    { key: 'prepPeriods', label: t('project.fields.prepPeriod', 'Prep period') },
    { key: 'shootingPeriods', label: t('project.fields.shootingPeriod', 'Shooting period') },
    { key: 'returnDays', label: t('project.fields.returnDay', 'Return day') },
  ]
  return (
    <div className={classNames('shoot-schedule', className)} data-tour="project-dates">
      {groups.map(({ key, label }) => (
        <PeriodGroup
          key={key}
          t={t}
          label={label}
          listKey={key}
          periods={periods[key]}
          onChange={(list) => onChange({ ...withoutBlanks(periods), [key]: list })}
          countDays={key === 'shootingPeriods' ? countShootingDays : undefined}
          readOnly={readOnly}
        />
      ))}
    </div>
  )
}

const newPeriod = (): SchedulePeriod => ({
  id: `period_${Date.now()}_${Math.random().toString(36).slice(2, 11)}`,
  start: '',
  end: '',
})

interface PeriodGroupProps {
  readOnly: boolean
  t: Translate
  label: string
  listKey: ListKey
  periods: readonly SchedulePeriod[]
  onChange: (periods: SchedulePeriod[]) => void
  countDays?: (period: SchedulePeriod) => number
}

function PeriodGroup({ t, label, listKey, periods, onChange, countDays, readOnly }: PeriodGroupProps) {
  const addButton = useRef<HTMLButtonElement>(null)
  const [addedId, setAddedId] = useState<string>()
  const add = t('project.shootSchedule.actions.add', 'Add period')
  /** No other device may give the first day that it adds the same id: they would be taken for one. */
  const [{ id: ownId }] = useState(newPeriod)
  const keyOf = ({ id }: SchedulePeriod, position: number) => id ?? `${ownId}-${position}`
  return (
    <fieldset data-periods={listKey}>
      <legend>{label}</legend>
      {periods.map((period, position) => (
        <PeriodRow
          key={keyOf(period, position)}
          t={t}
          label={label}
          listKey={listKey}
          period={period}
          isNew={period.id !== undefined && period.id === addedId}
          // An empty row is where the next date goes: there is always one to type into.
          isRemovable={!readOnly && (periods.length > 1 || Boolean(period.start))}
          onChange={(fields) => {
            // Without an id, days that two devices add could not be joined. It is the row's key already: the focus stays.
            const named = period.start ? period : { id: keyOf(period, position), ...period }
            onChange(periods.with(position, { ...named, ...fields }))
          }}
          onRemove={() => {
            onChange(periods.toSpliced(position, 1))
            addButton.current?.focus()
          }}
          countDays={countDays}
          readOnly={readOnly}
        />
      ))}
      {!readOnly && (
        <Button
          data-edits
          ref={addButton}
          icon={Plus}
          size="sm"
          variant="quiet"
          aria-label={`${add}: ${label}`}
          onClick={() => {
            const period = newPeriod()
            setAddedId(period.id)
            onChange([...periods, period])
          }}
        >
          {add}
        </Button>
      )}
    </fieldset>
  )
}

const fieldNames: Record<ListKey, string> = {
  prepPeriods: 'prep',
  shootingPeriods: 'shoot',
  returnDays: 'return',
}

const lengthOf = (start: string, end: string) => dayNumber(end) - dayNumber(start) + 1

interface PeriodRowProps {
  readOnly: boolean
  t: Translate
  label: string
  listKey: ListKey
  period: SchedulePeriod
  isRemovable: boolean
  /** A new period takes the focus: its dates come next. */
  isNew: boolean
  onChange: (fields: Partial<SchedulePeriod>) => void
  onRemove: () => void
  countDays?: (period: SchedulePeriod) => number
}

function PeriodRow({
  t,
  label,
  listKey,
  period,
  isRemovable,
  isNew,
  onChange,
  onRemove,
  countDays,
  readOnly,
}: PeriodRowProps) {
  const { id, start, end } = period
  /** How many days it had before somebody changed the first: a shoot that moves keeps them. */
  const [usualLength, setUsualLength] = useState(0)
  const row = useRef<HTMLDivElement>(null)
  const fieldId = `${projectDates}${fieldNames[listKey]}:${id}`
  const problem =
    (start && end && end < start && t('project.shootSchedule.endsEarly', 'This is before the start.')) ||
    (isTooLong(start, end) && t('project.shootSchedule.tooLong', 'More than a year. Check the year.'))
  const count = countDays?.(period)
  const endAsUsual = start ? toDay(dayNumber(start) + usualLength - 1) : end
  return (
    <div ref={row} className="period">
      <CoEdited id={`${fieldId}.start`}>
        <DayField
          aria-label={`${label}: ${t('project.shootSchedule.fields.start', 'Start')}`}
          value={start}
          onChange={(next) => {
            if (start && lengthOf(start, end) > 1) setUsualLength((known) => known || lengthOf(start, end))
            onChange({ start: next })
          }}
          autoFocus={isNew}
          readOnly={readOnly}
        />
      </CoEdited>
      <span className="muted" aria-hidden="true">
        –
      </span>
      <CoEdited id={`${fieldId}.end`}>
        <DayField
          aria-label={`${label}: ${t('project.shootSchedule.fields.end', 'End')}`}
          value={end}
          min={start}
          // A period without a start has none; its only day would move to the other field.
          onChange={(next) => {
            setUsualLength(0)
            onChange(start ? { end: next } : { start: next, end: next })
          }}
          error={problem}
          readOnly={readOnly}
        />
      </CoEdited>
      {isRemovable && (
        <IconButton
          data-edits
          icon={X}
          size="sm"
          label={t('project.shootSchedule.actions.remove', 'Remove period')}
          onClick={onRemove}
        />
      )}
      {!problem && start && count === 0 ? (
        <p className="ui-field-hint col-span-full basis-full">
          {t('project.shootSchedule.free', 'No shooting day: this project leaves it out, see below.')}
        </p>
      ) : (
        !problem && <PeriodLength start={start} end={end} count={count} />
      )}
      {start && usualLength > 0 && lengthOf(start, end) !== usualLength && (
        <Button
          data-edits
          size="sm"
          className="whole"
          onClick={() => {
            // The button goes with this press, and would take the focus along.
            row.current?.querySelectorAll('input')[1]?.focus()
            onChange({ end: endAsUsual })
          }}
        >
          {translatePlural(
            'project.shootSchedule.keepLength',
            countDays?.({ ...period, end: endAsUsual }) ?? usualLength,
            { one: 'Keep {count} day', other: 'Keep {count} days' },
          )}
        </Button>
      )}
    </div>
  )
}
