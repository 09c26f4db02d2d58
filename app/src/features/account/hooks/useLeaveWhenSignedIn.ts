import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { useAuthState } from '@/data/auth'

/** For who comes by an old bookmark, or has signed in in another tab meanwhile. */
export function useLeaveWhenSignedIn(to: string): void {
  const navigate = useNavigate()
  const { status } = useAuthState()
  const isSignedIn = status === 'signedIn' || status === 'mfaChallenge'
  useEffect(() => {
    if (isSignedIn) void navigate(to, { replace: true })
  }, [isSignedIn, to, navigate])
}
