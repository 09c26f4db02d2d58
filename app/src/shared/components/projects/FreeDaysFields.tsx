/*
 * Edits which days a project's calendar leaves out. There is no draft: each control writes to the
 * project at once through `set`, and shows what the `project` prop holds. The choice of a region
 * appears only while public holidays are left out.
 */
import { updateProject } from '@/core/projects'
import { useOwnRegion } from '@/core/time-tracking'
import { calendarRegions, defaultRegion } from '@/data/time-tracking'
import { useTranslation } from '@/i18n'
import { Combobox, ToggleSwitch } from '@/shared/components'
import type { Project } from '@/types'

/** On which days of its periods a project rests. */
export function FreeDaysFields({ project }: { project: Project }) {
  const { t, locale } = useTranslation()
  // Fills `calendarRegion` only where none is stored, in the same update as the switch, so a
  // region chosen earlier survives switching holidays off and on.
  const ownRegion = useOwnRegion()
  // Merges into `current`, which `updateProject` passes in, and not into the `project` prop, which
  // may be older than the stored project.
  const set = (fields: Partial<Project>) =>
    updateProject(project.id, (current) => ({ ...current, ...fields }), {
      actionDescription: t('calendar.settings.changed', 'Change calendar settings'),
    })
  return (
    <>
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
            ...(!project.calendarRegion && { calendarRegion: ownRegion }),
          })
        }
      />
      {project.excludeHolidaysFromCalendar && (
        <Combobox
          label={t('calendar.settings.region', 'Holidays of')}
          value={project.calendarRegion || defaultRegion}
          onChange={(calendarRegion) => calendarRegion && set({ calendarRegion })}
          options={calendarRegions(t, locale)}
          required
        />
      )}
    </>
  )
}
