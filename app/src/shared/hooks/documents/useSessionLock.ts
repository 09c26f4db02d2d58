import { useEffect, useMemo, useSyncExternalStore } from 'react'
import { getCurrentUid, startAuth } from '@/data/auth'
import { type BackendClient, loadBackendClient } from '@/data/backendClient'
import { deviceLabel } from '@/data/document-sessions/deviceLabel'
import { createSessionLock } from '@/data/document-sessions/services/createSessionLock'
import { useTranslation } from '@/i18n'
import { readDeviceId } from '@/shared/services/deviceId'

async function openClient() {
  // On a page that just loads nobody is signed in yet, and the next question comes in ten seconds.
  await startAuth()
  return getCurrentUid() ? loadBackendClient() : null
}

/** Holds a document open for this window alone, for as long as its page is shown. */
export function useSessionLock(kind: 'invoice' | 'quote', id: string, client?: BackendClient) {
  const { t } = useTranslation()
  const lock = useMemo(
    () =>
      createSessionLock(kind, id, {
        openClient: client ? async () => client : openClient,
        label: deviceLabel(navigator.userAgent),
        locks: navigator.locks,
        deviceId: readDeviceId(),
      }),
    [kind, id, client],
  )
  useEffect(() => {
    void lock.start()
    return () => void lock.release()
  }, [lock])
  const { state, holder } = useSyncExternalStore(lock.subscribe, lock.getStatus)
  return {
    isLockHolder: state === 'held',
    lockState: state,
    foreignLock: holder,
    entityLabel: kind === 'quote' ? t('invoices.quote', 'Quote') : t('invoices.invoice', 'Invoice'),
    sessionId: lock.sessionId,
    takeOver: lock.takeOver,
    releaseLock: lock.release,
  }
}
