import { Plus } from 'lucide-react'
import { INTERVAL_UNITS, MAINTENANCE_TYPES } from '@/data/normalizers'
import { dayAfter, type MaintenanceEntry, tickMaintenance } from '@/data/owned-gear'
import { maintenanceLabel } from '@/data/owned-gear/maintenanceLabel'
import { type Translate, useTranslation } from '@/i18n'
import { Button, Checkbox, DeleteButton, Select, Stepper, TextField, ToggleSwitch } from '@/shared/components'
import { DayField } from '@/shared/components/DayField'
import { useToday } from '@/shared/hooks/ui/useToday'
import { generateId } from '@/shared/utils/generateId'
import { nowIso } from '@/shared/utils/plain'
import type { GearFormPart } from './gearForm'

type Unit = NonNullable<MaintenanceEntry['interval_unit']>

function unitLabel(t: Translate, unit: Unit): string {
  switch (unit) {
    case 'days':
      return t('ownedGear.interval.days', 'days')
    case 'weeks':
      return t('ownedGear.interval.weeks', 'weeks')
    case 'months':
      return t('ownedGear.interval.months', 'months')
    case 'years':
      return t('ownedGear.interval.years', 'years')
  }
}

/** What has to be done, when, and how often. */
export function MaintenanceFields({ item, set }: GearFormPart) {
  const { t } = useTranslation()
  const today = useToday()
  const schedule = item.maintenance_schedule ?? []
  const remind = item.maintenance_reminder_enabled !== false
  const change = (edit: (schedule: MaintenanceEntry[]) => MaintenanceEntry[]) =>
    set(({ maintenance_schedule = [] }) => ({ maintenance_schedule: edit(maintenance_schedule) }))
  const update = (id: string, fields: Partial<MaintenanceEntry>) =>
    change((all) => all.map((entry) => (entry.id === id ? { ...entry, ...fields } : entry)))
  const add = () =>
    change((all) => [
      ...all,
      {
        id: generateId(),
        type: 'service',
        due_date: dayAfter(today, 1, 'months'),
        notes: '',
        completed: false,
        completed_at: null,
        created_at: nowIso(),
      },
    ])
  return (
    <div className="wide maintenance">
      <ul>
        {schedule.map((entry) => {
          const { id, type, due_date, notes, completed, recurring, interval_value, interval_unit } = entry
          return (
            <li key={id} className={completed ? 'is-done' : undefined}>
              <Checkbox
                aria-label={t('ownedGear.maintenance.done', '{work} is done', {
                  work: maintenanceLabel(t, type),
                })}
                checked={completed}
                onChange={(isDone) => change((all) => tickMaintenance(all, id, isDone, today))}
              />
              <Select
                aria-label={t('ownedGear.maintenance.type', 'Work')}
                value={type}
                onChange={(next) => update(id, { type: next })}
                options={MAINTENANCE_TYPES.map((value) => ({ value, label: maintenanceLabel(t, value) }))}
              />
              <DayField
                className="due-day"
                aria-label={t('ownedGear.maintenance.due', 'Due')}
                value={due_date?.slice(0, 10)}
                onChange={(day) => day && update(id, { due_date: day })}
              />
              <DeleteButton
                label={t('ownedGear.maintenance.remove', 'Remove {work}', {
                  work: maintenanceLabel(t, type),
                })}
                onDelete={() => change((all) => all.filter((other) => other.id !== id))}
              />
              <TextField
                className="notes"
                aria-label={t('ownedGear.notes', 'Notes')}
                placeholder={t('ownedGear.notes', 'Notes')}
                value={notes}
                onChange={(text) => update(id, { notes: text })}
              />
              <span className="repeat">
                <Checkbox
                  checked={Boolean(recurring)}
                  onChange={(isRecurring) =>
                    update(id, {
                      recurring: isRecurring,
                      interval_value: interval_value ?? 12,
                      interval_unit: interval_unit ?? 'months',
                    })
                  }
                >
                  {t('ownedGear.maintenance.every', 'Every')}
                </Checkbox>
                {recurring && (
                  <>
                    <Stepper
                      aria-label={t('ownedGear.maintenance.interval', 'How often')}
                      value={interval_value ?? 12}
                      max={999}
                      onChange={(value) => update(id, { interval_value: value })}
                    />
                    <Select<Unit>
                      aria-label={t('ownedGear.maintenance.unit', 'Unit')}
                      value={interval_unit ?? 'months'}
                      onChange={(unit) => update(id, { interval_unit: unit })}
                      options={INTERVAL_UNITS.map((value) => ({ value, label: unitLabel(t, value) }))}
                    />
                  </>
                )}
              </span>
            </li>
          )
        })}
      </ul>
      <Button size="sm" icon={Plus} onClick={add}>
        {t('ownedGear.maintenance.add', 'Plan maintenance')}
      </Button>
      {schedule.length > 0 && (
        <ToggleSwitch
          label={t('ownedGear.maintenance.remind', 'Remind me')}
          checked={remind}
          onChange={() => set({ maintenance_reminder_enabled: !remind })}
        />
      )}
    </div>
  )
}
