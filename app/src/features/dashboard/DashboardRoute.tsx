import { Suspense } from 'react'
import { useSearchParams } from 'react-router'
import { updateProject } from '@/core/projects'
import { useAppState } from '@/core/state'
import { ArchiveRequest } from './onDemand'
import { ProjectBoard } from './ProjectBoard'
import { useRequirementGearLists } from './useRequirementGearLists'
import { useSlugMigration } from './useSlugMigration'

export default function DashboardRoute() {
  useSlugMigration({ projects: useAppState((state) => state.projects), updateProject })
  useRequirementGearLists()
  const asksToArchive = useSearchParams()[0].get('action') === 'archive'
  return (
    <>
      <ProjectBoard view="active" />
      <Suspense fallback={null}>{asksToArchive && <ArchiveRequest />}</Suspense>
    </>
  )
}
