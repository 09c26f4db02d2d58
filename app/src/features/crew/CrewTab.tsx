/*
 * Switches the crew tab between the list of people and the view by days. The chosen view is state
 * of the tab, and the switch itself is built here once and handed down, so it can stand inside the
 * heading of whichever view is shown.
 */
import { useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { PageHeader, Segmented } from '@/shared/components'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { CrewDays } from './CrewDays'
import { CrewList } from './CrewList'
import { DuplicateNotice } from './DuplicateNotice'
import './CrewTab.css'

/** Who works on the project, how to reach them, and on which days they are there. */
export default function CrewTab({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  // CrewDays gets this right passed on, while CrewList asks for it itself.
  const { canEdit } = useProjectAccess(projectId)
  const [view, setView] = useState<'people' | 'days'>('people')
  // Has to stay below the hooks, which must run in the same order on every render, also while
  // there is no project.
  if (!project) return null
  // The count adds both lists, so 5 for the whole shoot and 2 temporary give 7; a missing list
  // counts as 0.
  const views = (
    <Segmented
      label={t('project.crew.view', 'View')}
      value={view}
      onChange={setView}
      segments={[
        {
          value: 'people',
          label: t('project.crew.people', 'People'),
          count: (project.crew?.length ?? 0) + (project.temporaryCrew?.length ?? 0),
        },
        { value: 'days', label: t('project.crew.days', 'Days') },
      ]}
    />
  )
  return (
    <>
      {canEdit && <DuplicateNotice project={project} />}
      {view === 'people' ? (
        <CrewList project={project} views={views} />
      ) : (
        <div className="crew-by-day">
          <PageHeader isPart title={t('project.crew.title', 'Crew')} subtitle={views} />
          <div className="crew-views">{views}</div>
          <CrewDays project={project} canEdit={canEdit} />
        </div>
      )}
    </>
  )
}
