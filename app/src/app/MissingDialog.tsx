import { useEffect, useState } from 'react'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { DialogFailure } from './DialogFailure'
import { dialogRequests } from './dialogRequests'

/** The dialog that somebody asked for last. */
function useAskedDialog() {
  const { status } = useAuthContext().auth
  const [asked, setAsked] = useState<string | null>(null)
  useEffect(() => {
    const stops = Object.entries(dialogRequests).map(([name, follow]) => follow(() => setAsked(name)))
    return () => {
      for (const stop of stops) stop()
    }
  }, [])
  useEffect(() => {
    // Nobody gets in without the second factor.
    if (status === 'mfaChallenge') setAsked('MfaChallengeModalContainer')
  }, [status])
  return [asked, () => setAsked(null)] as const
}

/** Says that a dialog could not load, once somebody asks for it: one notice, however many are missing. */
export function MissingDialog({ missing }: { missing: ReadonlySet<string> }) {
  const [asked, close] = useAskedDialog()
  return asked && missing.has(asked) ? <DialogFailure onClose={close} /> : null
}
