import { updateProject } from '@/core/projects'
import { useSingle } from '@/core/records'
import { projectColors } from '@/data/projects'
import { preferences } from '@/data/records/preferences'
import { calendarRegions, defaultRegion } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Combobox, ToggleSwitch } from '@/shared/components'
import { ColorField } from '@/shared/components/projects/ColorField'
import type { Project } from '@/types'
import './CalendarSettings.css'

/** How the project stands in calendars, and on which days nobody works. */
export function CalendarSettings({ project }: { project: Project }) {
  const { t, locale } = useTranslation()
  const { calendarRegion: ownRegion } = useSingle(preferences)
  const region = project.calendarRegion || defaultRegion
  const set = (fields: Partial<Project>) =>
    updateProject(project.id, (current) => ({ ...current, ...fields }), {
      actionDescription: t('calendar.settings.changed', 'Change calendar settings'),
    })
  const color = projectColors.find((known) => known === (project.calendarColor || project.color)) ?? 'blue'
  return (
    <section className="ui-card cal-settings">
      <h2>{t('calendar.settings.title', 'Working days')}</h2>
      <ToggleSwitch
        label={t('calendar.settings.weekends', 'Leave out weekends')}
        checked={Boolean(project.excludeWeekendsFromCalendar)}
        onChange={() => set({ excludeWeekendsFromCalendar: !project.excludeWeekendsFromCalendar })}
      />
      <ToggleSwitch
        label={t('calendar.settings.holidays', 'Leave out public holidays')}
        checked={Boolean(project.excludeHolidaysFromCalendar)}
        onChange={() =>
          set({
            excludeHolidaysFromCalendar: !project.excludeHolidaysFromCalendar,
            // Who lives elsewhere means the holidays at home, until they choose others.
            ...(!project.calendarRegion && ownRegion && { calendarRegion: ownRegion }),
          })
        }
      />
      {project.excludeHolidaysFromCalendar && (
        <Combobox
          label={t('calendar.settings.region', 'Holidays of')}
          value={region}
          onChange={(next) => next && set({ calendarRegion: next })}
          options={calendarRegions(t, locale)}
          required
        />
      )}
      <ColorField value={color} onChange={(calendarColor) => set({ calendarColor })} />
    </section>
  )
}
