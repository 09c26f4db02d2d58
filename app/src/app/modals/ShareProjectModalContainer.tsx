/*
 * Shows the share dialog for the project whose id the store holds. That id, or null, is the
 * store's whole state: setting it is the request.
 */
import { Suspense } from 'react'
import { useStore } from 'zustand'
import { shareRequest } from '@/shared/services/shareRequest'
import { lazyWithRetry } from '@/shared/utils/lazyWithRetry'
import { router } from '../routes/AppRoutes'

const ShareDialog = lazyWithRetry(async () => ({ default: (await import('@/features/sharing')).ShareDialog }))

const close = () => shareRequest.setState(null, true)

export default function ShareProjectModalContainer() {
  // The id is also the dialog's key, so another project starts with a fresh dialog.
  const projectId = useStore(shareRequest)
  return (
    projectId && (
      <Suspense fallback={null}>
        <ShareDialog
          key={projectId}
          projectId={projectId}
          onGo={(path) => {
            close()
            void router.navigate(path)
          }}
          onClose={close}
        />
      </Suspense>
    )
  )
}
