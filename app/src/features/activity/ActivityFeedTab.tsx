import { useMemo, useState } from 'react'
import { useProjectAccess } from '@/core/collab'
import { useTranslation } from '@/i18n'
import { EmptyState } from '@/shared/components'
import type { ProjectTabProps } from '@/shared/contexts/registries'
import { ActivityFilters } from './ActivityFilters'
import { ActivityList } from './ActivityList'
import { noChoice, toFilter } from './activityFilter'
import './ActivityFeedTab.css'

/** Who did what in a shared project. */
export default function ActivityFeedTab({ projectId }: ProjectTabProps) {
  const { t } = useTranslation()
  const { isShared } = useProjectAccess(projectId)
  if (!isShared) {
    return (
      <EmptyState
        title={t('activityFeed.alone.title', 'Only you plan this project')}
        description={t('activityFeed.alone.text', 'Once you share it, you see here who changed what.')}
      />
    )
  }
  return <Feed projectId={projectId} />
}

function Feed({ projectId }: ProjectTabProps) {
  const [choice, setChoice] = useState(noChoice)
  const filter = useMemo(() => toFilter(choice), [choice])
  const wording = JSON.stringify(choice)
  const isFiltered = wording !== JSON.stringify(noChoice)
  return (
    <section className="activity-feed">
      <ActivityFilters projectId={projectId} choice={choice} onChange={setChoice} />
      <ActivityList
        key={wording}
        projectId={projectId}
        filter={filter}
        onShowAll={isFiltered ? () => setChoice(noChoice) : undefined}
      />
    </section>
  )
}
