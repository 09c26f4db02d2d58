import { useMemo } from 'react'
import { useRecords } from '@/core/records'
import { projects } from '@/data/records/projects'
import { sharedProjects } from '@/data/records/sharedProjects'
import { useTranslation } from '@/i18n'

/** The names of the projects that others lose with this person's account. */
export function useOwnSharedProjects(): readonly string[] {
  const { t } = useTranslation()
  const shared = useRecords(sharedProjects)
  const all = useRecords(projects)
  return useMemo(() => {
    const own = new Set(shared.flatMap(({ id, role, isLeft }) => (role === 'owner' && !isLeft ? [id] : [])))
    return all
      .filter(({ id }) => own.has(id))
      .map(({ name }) => name || t('project.untitled', 'Untitled project'))
  }, [shared, all, t])
}
