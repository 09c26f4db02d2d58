/*
 * Gives a component the consent of one person, reads it on mount, when the uid changes and when
 * the network returns, and offers a forced refetch.
 */
import { useCallback, useEffect } from 'react'
import { useStore } from 'zustand'
import { type CloudSyncConsent, consentStore, nothingKnown, readCloudSyncConsent } from './cloudSyncConsent'

/** Whether this person agreed to keep their data in the cloud as well. */
export function useCloudSyncConsent(
  uid: string | null,
): Omit<CloudSyncConsent, 'uid'> & { refetch: () => Promise<void> } {
  const known = useStore(consentStore)
  // The store may still hold another account's answer, which must not show for this uid.
  const consent = known.uid === uid ? known : nothingKnown
  const refetch = useCallback(() => readCloudSyncConsent(uid, { force: true }), [uid])
  useEffect(() => {
    const read = () => void readCloudSyncConsent(uid)
    read()
    window.addEventListener('online', read)
    return () => window.removeEventListener('online', read)
  }, [uid])
  return { ...consent, refetch }
}
