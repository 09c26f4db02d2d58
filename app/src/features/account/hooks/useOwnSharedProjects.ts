import { useMemo } from 'react'
import { useProjectsWithOthers } from '@/core/collab/projectMembers'
import { useRecords } from '@/core/records'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { useTranslation } from '@/i18n'

interface OwnSharedProject {
  id: string
  name: string
}

/** The person's own projects that others plan with them. */
export function useOwnSharedProjects(): readonly OwnSharedProject[] {
  const { t } = useTranslation()
  const shared = useRecords(sharedProjects)
  const all = useRecords(projects)
  const own = useMemo(
    () => shared.filter(({ role, isLeft }) => role === 'owner' && !isLeft).map(({ id }) => id),
    [shared],
  )
  const ids = useProjectsWithOthers(own)
  return ids.map((id) => ({
    id,
    name: all.find((project) => project.id === id)?.name || t('project.untitled', 'Untitled project'),
  }))
}
