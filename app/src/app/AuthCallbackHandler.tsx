import { TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useNavigate } from 'react-router'
import { Button } from '@/shared/components/Button'
import { Spinner } from '@/shared/components/Spinner'
import { useAuthCallback } from './hooks/useAuthCallback'

/** Holds the application back while a sign-in is completed. */
export function AuthCallbackHandler({ children }: { children: ReactNode }) {
  const { isProcessingAuth, authError } = useAuthCallback()
  const navigate = useNavigate()
  if (!isProcessingAuth && !authError) return children
  return (
    <div className="fixed inset-0 z-(--v2-z-boot) grid place-content-center justify-items-center gap-4 bg-page p-6 text-center">
      {isProcessingAuth ? (
        <>
          <Spinner size="lg" />
          <p>Completing authentication...</p>
        </>
      ) : (
        <>
          <TriangleAlert className="text-warning" aria-hidden="true" />
          <h1 className="text-xl font-semibold">Authentication Failed</h1>
          <p className="text-quiet">{authError}</p>
          <Button variant="primary" onClick={() => void navigate('/')}>
            Go to Home
          </Button>
        </>
      )}
    </div>
  )
}
