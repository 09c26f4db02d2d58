import { lazy, Suspense } from 'react'
import { useStore } from 'zustand'
import { shareRequest } from '@/shared/services/shareRequest'

const ShareDialog = lazy(async () => ({ default: (await import('@/features/sharing')).ShareDialog }))

export default function ShareProjectModalContainer() {
  const projectId = useStore(shareRequest)
  return (
    projectId && (
      <Suspense fallback={null}>
        <ShareDialog
          key={projectId}
          projectId={projectId}
          onClose={() => shareRequest.setState(null, true)}
        />
      </Suspense>
    )
  )
}
