import { updateProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { useSlugMigration } from '../hooks/dashboard/useSlugMigration'
import { ProjectBoard } from './ProjectBoard'

export default function DashboardRoute() {
  useSlugMigration({ projects: useAppState((state) => state.projects), updateProject })
  return <ProjectBoard view="active" />
}
