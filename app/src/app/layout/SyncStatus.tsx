import { Cloud, CloudAlert, CloudCheck, CloudOff, type LucideIcon, RefreshCw } from 'lucide-react'
import { lazy, Suspense, useSyncExternalStore } from 'react'
import { useSaveStatus } from '@/core/state'
import { SYNC_EVENTS, SYNC_STATUS, type SyncStatus, syncEngine, syncEngineState } from '@/data/sync'
import { useTranslation } from '@/i18n'

const subscribe = (listener: () => void) => syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, listener)

const marks: Record<SyncStatus, { icon: LucideIcon; tone: string; key: string; text: string }> = {
  synced: { icon: CloudCheck, tone: 'text-success', key: 'synced', text: 'Synced' },
  syncing: { icon: RefreshCw, tone: 'text-info', key: 'syncing', text: 'Syncing' },
  offline: { icon: CloudOff, tone: 'text-quiet', key: 'offline', text: 'Offline' },
  error: { icon: CloudAlert, tone: 'text-warning', key: 'error', text: 'Not synced' },
}

/** Where the data stands: with nobody signed in it is saved on this device, which is no fault. */
export function useSyncMark() {
  const { t } = useTranslation()
  const status = useSyncExternalStore(subscribe, syncEngine.getStatus)
  const hasLocked = useSyncExternalStore(subscribe, () => syncEngineState.lockedCount > 0)
  const { failure, isPending, refused } = useSaveStatus()
  const isUnsaved = failure !== null || refused.length > 0
  const say = (of: SyncStatus, key: string = marks[of].key, text = marks[of].text) => ({
    ...marks[of],
    label: t(`navigation.sync.${key}`, text),
    isSaved: !isUnsaved && !isPending,
    hasAccount: syncEngineState.currentUserUid !== null,
    /** Every edit is saved: a screen reader tells only what is wrong. */
    live: of === SYNC_STATUS.ERROR || of === SYNC_STATUS.OFFLINE ? ('polite' as const) : ('off' as const),
  })
  if (isUnsaved) return say(SYNC_STATUS.ERROR, 'notSaved', 'Not saved')
  if (isPending) return { ...say(SYNC_STATUS.SYNCED, 'saving', 'Saving…'), icon: Cloud, tone: 'text-quiet' }
  if (hasLocked && status === SYNC_STATUS.SYNCED)
    return { ...say(status, 'partly', 'Partly synced'), icon: CloudAlert, tone: 'text-warning' }
  const isLocal = status === SYNC_STATUS.SYNCED && !syncEngineState.currentUserUid
  return isLocal ? say(status, 'local', 'Saved') : say(status)
}

const SyncAttention = lazy(() => import('./SyncAttention'))

/** Fetched only for people with an account. */
export const AttentionPills = ({ hasAccount }: { hasAccount: boolean }) =>
  hasAccount && (
    <Suspense fallback={null}>
      <SyncAttention />
    </Suspense>
  )
