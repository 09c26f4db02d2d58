import { Plus } from 'lucide-react'
import type { CSSProperties } from 'react'
import { useShootingDays } from '@/core/data-management'
import { useProject } from '@/core/projects'
import { projectColorValue } from '@/data/projects'
import type { DataProject } from '@/data/records/dataProjects'
import { useTranslation } from '@/i18n'
import { Select } from '@/shared/components'
import { useMediaQuery } from '@/shared/hooks/ui/useMediaQuery'
import { formatDate } from '@/shared/utils/dates'
import './ProjectList.css'

interface ProjectListProps {
  dataProjects: readonly DataProject[]
  currentId: string
  onOpen: (id: string) => void
  onNew: () => void
}

export function ProjectList({ dataProjects, currentId, onOpen, onNew }: ProjectListProps) {
  const { t } = useTranslation()
  const isPhone = useMediaQuery('(max-width: 767px)')
  if (isPhone) {
    return dataProjects.length > 1 ? (
      <Select
        className="offload-projects"
        aria-label={t('dataManagement.step.project', 'Project')}
        value={currentId}
        options={dataProjects.map(({ id, name }) => ({ value: id, label: name }))}
        onChange={onOpen}
      />
    ) : null
  }
  return (
    <nav className="ui-card offload-projects" aria-label={t('dataManagement.projects', 'Productions')}>
      {dataProjects.map((dataProject) => (
        <ProjectEntry
          key={dataProject.id}
          dataProject={dataProject}
          isCurrent={dataProject.id === currentId}
          onOpen={onOpen}
        />
      ))}
      <button type="button" className="is-new" onClick={onNew}>
        <Plus />
        {t('dataManagement.newProject', 'New data project')}
      </button>
    </nav>
  )
}

interface ProjectEntryProps {
  dataProject: DataProject
  isCurrent: boolean
  onOpen: (id: string) => void
}

function ProjectEntry({ dataProject, isCurrent, onOpen }: ProjectEntryProps) {
  const { t, tPlural } = useTranslation()
  const { id, name, dashboardProjectId } = dataProject
  const project = useProject(dashboardProjectId ?? '')
  const days = useShootingDays(id)
  const cards = days.reduce((sum, day) => sum + day.cards.length, 0)
  const last = days.at(-1)
  return (
    <button type="button" aria-current={isCurrent ? 'true' : undefined} onClick={() => onOpen(id)}>
      <i style={project && ({ '--p': projectColorValue(project.color) } as CSSProperties)} />
      <b className="clip">{name}</b>
      <small className="muted">
        {last
          ? `${t('dataManagement.dayNumber', 'Day {number}', { number: last.shootDayNumber })}, ${formatDate(last.date)}, ${tPlural(
              'dataManagement.cardCount',
              cards,
              { one: '{count} card', other: '{count} cards' },
            )}`
          : t('dataManagement.project.planned', 'Nothing copied yet')}
      </small>
    </button>
  )
}
