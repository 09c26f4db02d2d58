import { Suspense } from 'react'
import { useSearchParams } from 'react-router'
import { useAfterFrame } from '@/shared/hooks/ui/useAfterFrame'
import { ArchiveRequest, OlderProjects } from './onDemand'
import { ProjectBoard } from './ProjectBoard'

export default function DashboardRoute() {
  const asksToArchive = useSearchParams()[0].get('action') === 'archive'
  const isShown = useAfterFrame(true, false)
  return (
    <>
      <ProjectBoard view="active" />
      <Suspense fallback={null}>{asksToArchive && <ArchiveRequest />}</Suspense>
      <Suspense fallback={null}>{isShown && <OlderProjects />}</Suspense>
    </>
  )
}
