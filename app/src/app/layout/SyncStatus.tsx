import { CloudAlert, CloudCheck, CloudOff, type LucideIcon, RefreshCw } from 'lucide-react'
import { useSyncExternalStore } from 'react'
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
  const isUnsaved = useSaveStatus().failure !== null
  const mark = marks[isUnsaved ? SYNC_STATUS.ERROR : status]
  if (isUnsaved)
    return { icon: mark.icon, tone: mark.tone, label: t('navigation.sync.notSaved', 'Not saved'), isUnsaved }
  const isLocal = status === SYNC_STATUS.SYNCED && !syncEngineState.currentUserUid
  return {
    icon: mark.icon,
    tone: mark.tone,
    label: isLocal ? t('navigation.sync.local', 'Saved') : t(`navigation.sync.${mark.key}`, mark.text),
    isUnsaved,
  }
}
