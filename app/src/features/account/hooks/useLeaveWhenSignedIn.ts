import { useEffect } from 'react'
import { useNavigate } from 'react-router'
import { useAuthState } from '@/data/auth'

/** Leads signed-in people away from a page: they came by an old bookmark, or signed in in another tab. */
export function useLeaveWhenSignedIn(to: string): void {
  const navigate = useNavigate()
  const { status } = useAuthState()
  const isSignedIn = status === 'signedIn' || status === 'mfaChallenge'
  useEffect(() => {
    if (isSignedIn) void navigate(to, { replace: true })
  }, [isSignedIn, to, navigate])
}
