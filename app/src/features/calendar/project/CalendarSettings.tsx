import { updateProject } from '@/core/projects'
import { projectColors } from '@/data/projects'
import { useTranslation } from '@/i18n'
import { ColorField } from '@/shared/components/projects/ColorField'
import { FreeDaysFields } from '@/shared/components/projects/FreeDaysFields'
import type { Project } from '@/types'
import './CalendarSettings.css'

/** How the project stands in calendars, and on which days nobody works. */
export function CalendarSettings({ project }: { project: Project }) {
  const { t } = useTranslation()
  const color = projectColors.find((known) => known === (project.calendarColor || project.color)) ?? 'blue'
  return (
    <section className="ui-card cal-settings">
      <h2>{t('calendar.settings.title', 'Working days')}</h2>
      <FreeDaysFields project={project} />
      <ColorField
        value={color}
        onChange={(calendarColor) =>
          updateProject(project.id, (current) => ({ ...current, calendarColor }), {
            actionDescription: t('calendar.settings.changed', 'Change calendar settings'),
          })
        }
      />
    </section>
  )
}
