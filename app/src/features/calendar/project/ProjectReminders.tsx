import { updateProject } from '@/core/projects'
import {
  normalizeReminderSettings,
  type ReminderSettings,
  reminderEvents,
} from '@/data/records/project-sections/reminderSettings'
import { useTranslation } from '@/i18n'
import { Checkbox, ToggleSwitch } from '@/shared/components'
import { NotificationHint } from '@/shared/components/NotificationHint'
import { ReminderReach, useReachesClosed } from '@/shared/components/ReminderReach'
import { withToggled } from '@/shared/utils/withToggled'
import type { Project } from '@/types'
import './CalendarSettings.css'

const leadTimes = [1, 2, 3, 7, 14]

/** Sets how long before its days a project reminds, on all devices of this person. */
export function ProjectReminders({ project }: { project: Project }) {
  const { t, tPlural } = useTranslation()
  const { isReached } = useReachesClosed()
  const settings = normalizeReminderSettings(project.reminderSettings)
  const { enabled, daysBefore, eventTypes, sound, browserPush } = settings
  const set = (fields: Partial<ReminderSettings>) =>
    updateProject(project.id, (current) => ({ ...current, reminderSettings: { ...settings, ...fields } }), {
      actionDescription: t('reminders.changed', 'Change reminders'),
    })
  const names = {
    prep: t('reminders.events.prep', 'Prep'),
    shooting: t('reminders.events.shooting', 'Shooting'),
    return: t('reminders.events.return', 'Return'),
  }
  return (
    <section className="ui-card cal-settings">
      <h2>{t('reminders.title', 'Reminders')}</h2>
      <ToggleSwitch
        label={t('reminders.enabled', 'Remind me of this project')}
        checked={enabled}
        onChange={() => set({ enabled: !enabled })}
      />
      {enabled && (
        <>
          <fieldset>
            <legend>{t('reminders.of', 'Before the start of')}</legend>
            {reminderEvents.map((event) => (
              <Checkbox
                key={event}
                checked={eventTypes.includes(event)}
                onChange={() => set({ eventTypes: withToggled(eventTypes, event) })}
              >
                {names[event]}
              </Checkbox>
            ))}
          </fieldset>
          <fieldset>
            <legend>{t('reminders.atNine', 'At nine in the morning')}</legend>
            {[...new Set([...leadTimes, ...daysBefore])]
              .sort((a, b) => a - b)
              .map((days) => (
                <Checkbox
                  key={days}
                  checked={daysBefore.includes(days)}
                  onChange={() => set({ daysBefore: withToggled(daysBefore, days) })}
                >
                  {tPlural('reminders.daysBefore', days, {
                    one: '{count} day before',
                    other: '{count} days before',
                  })}
                </Checkbox>
              ))}
          </fieldset>
          <ToggleSwitch
            label={t('reminders.sound', 'With a sound')}
            checked={sound}
            onChange={() => set({ sound: !sound })}
          />
          {isReached ? (
            <ToggleSwitch
              label={t('reminders.whenClosed', 'Also while Kelvora is closed')}
              checked={browserPush}
              onChange={() => set({ browserPush: !browserPush })}
            />
          ) : (
            <ReminderReach />
          )}
          <NotificationHint />
        </>
      )}
    </section>
  )
}
