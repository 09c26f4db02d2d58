import { useState } from 'react'
import { useLocation } from 'react-router'
import { useProjectAccess } from '@/core/collab'
import { useProject } from '@/core/projects'
import { useTranslation } from '@/i18n'
import { Segmented } from '@/shared/components'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { useFocusDeepLink } from '@/shared/hooks/projects/useFocusDeepLink'
import { CrewDays } from './CrewDays'
import { CrewFields } from './CrewFields'
import { DuplicateNotice } from './DuplicateNotice'
import './CrewTab.css'

/** Who works on the project, how to reach them, and on which days they are there. */
export default function CrewTab({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  const project = useProject(projectId)
  const { canEdit } = useProjectAccess(projectId)
  const [view, setView] = useState<'people' | 'days'>('people')
  const [highlightedId, setHighlightedId] = useState<string | null>(null)
  useFocusDeepLink({
    activeProject: project,
    locationSearch: useLocation().search,
    setHighlightedCrewId: setHighlightedId,
  })
  if (!project) return null
  return (
    <div className="crew-tab">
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
      {canEdit && <DuplicateNotice project={project} />}
      {view === 'people' ? (
        <section className="ui-card people">
          <CrewFields projectId={projectId} highlightedId={highlightedId} />
        </section>
      ) : (
        <CrewDays project={project} canEdit={canEdit} />
      )}
    </div>
  )
}
