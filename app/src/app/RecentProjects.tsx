import { useMemo } from 'react'
import { useAppStateShallow } from '@/core/state'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useRecentProjects } from '@/shared/hooks/projects/useRecentProjects'
import { useOpenProject } from './layout/useOpenProject'

/** Remembers which projects are opened, for lists that offer the latest first. */
export function RecentProjects() {
  const { user } = useAuthContext().auth
  const openId = useOpenProject()?.id
  // Of the open project only what stands in its address, so that its edits render nothing here.
  const { id, slug } = useAppStateShallow(({ projects }) => {
    const project = projects.find((project) => project.id === openId)
    return { id: project?.id, slug: project?.slug }
  })
  useRecentProjects(
    useMemo(() => (id ? [{ id, slug }] : []), [id, slug]),
    user && { id: user.uid, email: user.email },
  )
  return null
}
