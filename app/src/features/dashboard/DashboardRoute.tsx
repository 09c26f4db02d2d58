import { updateProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { ProjectBoard } from './ProjectBoard'
import { useRequirementGearLists } from './useRequirementGearLists'
import { useSlugMigration } from './useSlugMigration'

export default function DashboardRoute() {
  useSlugMigration({ projects: useAppState((state) => state.projects), updateProject })
  useRequirementGearLists()
  return <ProjectBoard view="active" />
}
