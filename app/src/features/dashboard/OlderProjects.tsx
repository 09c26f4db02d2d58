import { updateProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { useRequirementGearLists } from './useRequirementGearLists'
import { useSlugMigration } from './useSlugMigration'

/** Shows nothing: it brings projects of older versions up to date while somebody already reads. */
export default function OlderProjects() {
  useSlugMigration({ projects: useAppState((state) => state.projects), updateProject })
  useRequirementGearLists()
  return null
}
