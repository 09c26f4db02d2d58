/*
 * Runs the slug migration over the stored projects and the hook for requirement gear lists, then
 * shows the board with its active view.
 */
import { updateProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { useRequirementGearLists } from '../hooks/dashboard/useRequirementGearLists'
import { useSlugMigration } from '../hooks/dashboard/useSlugMigration'
import { ProjectBoard } from './ProjectBoard'

export default function DashboardRoute() {
  useSlugMigration({ projects: useAppState((state) => state.projects), updateProject })
  useRequirementGearLists()
  return <ProjectBoard view="active" />
}
