/*
 * Gathers what concerns this device alone: installing the app, the offline copy, the state of the
 * sync, the device id and the version. The card decides which rows appear from the sync engine's
 * state, the signed-in user and the platform, and hands the sync and id rows their data as props.
 * The install, offline and version rows fetch their own state through hooks. Turning the offline
 * copy off passes through a confirmation first, turning it on does not.
 */
import { Copy, Download, RefreshCw } from 'lucide-react'
import { useState } from 'react'
import { useCurrentUid } from '@/data/auth'
import { writeText } from '@/data/native'
import { isOfflineCachingOn, setOfflineCaching } from '@/data/offline'
import { SYNC_STATUS, syncEngineState } from '@/data/sync'
import { type Translate, useTranslation } from '@/i18n'
import { ConfirmDialog, IconButton, ToggleSwitch } from '@/shared/components'
import { SettingsActionRow } from '@/shared/components/SettingsActionRow'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { useSyncContext, useUiContext } from '@/shared/contexts/appContexts'
import { usePwaInstall } from '@/shared/hooks/device/usePwaInstall'
import { useSyncStatus } from '@/shared/hooks/sync/useSyncStatus'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { appVersion } from '@/shared/services/config'
import { isNativePlatform } from '@/shared/services/native'
import './DeviceCard.css'
import { SendAgainRow } from './SendAgainRow'

/** Settings that hold for this device alone. */
export function DeviceCard() {
  // `syncStatus` from the context is passed on only while `isSyncing` holds. Otherwise the section
  // gets null and leaves its row out, even when the server is down.
  const { t } = useTranslation()
  const { syncStatus } = useSyncContext()
  const { isServerDown } = useSyncStatus()
  // Signed out, or without consent, nothing syncs, and no other device knows this one.
  const isSyncing = !!useCurrentUid() && !!syncEngineState.currentUserUid
  return (
    <SettingsCard title={t('settings.device.title', 'This device')}>
      <InstallAppRow t={t} />
      {/* The phone shell brings the pages along. */}
      {!isNativePlatform() && <OfflineRow />}
      <SyncStatusSection t={t} syncStatus={isSyncing ? syncStatus : null} isServerDown={isServerDown} />
      {isSyncing && <SendAgainRow />}
      {syncEngineState.deviceId && <DeviceIdSection t={t} deviceId={syncEngineState.deviceId} />}
      <VersionRow />
    </SettingsCard>
  )
}

/**
 * Renders nothing unless the hook reports that the app can be installed. The click only opens the
 * modal of that hook; the installation itself does not happen here.
 */
export function InstallAppRow({ t }: { t: Translate }) {
  const { isInstallable, openModal } = usePwaInstall()
  if (!isInstallable) return null
  return (
    <SettingsActionRow
      title={t('settings.installApp.title', 'Install app')}
      description={t(
        'settings.installApp.description',
        'Install Kelvora to your device for offline access and to better protect your local data from being cleared.',
      )}
      icon={Download}
      actionLabel={t('settings.installApp.action', 'Install')}
      onClick={openModal}
    />
  )
}

/**
 * English fallbacks by status. The same status also forms the end of the translation key, so a new
 * one needs an entry here before it shows any text.
 */
const syncTexts: Readonly<Record<string, string>> = {
  [SYNC_STATUS.SYNCED]: 'Synced',
  [SYNC_STATUS.SYNCING]: 'Syncing...',
  [SYNC_STATUS.ERROR]: 'Sync error',
  [SYNC_STATUS.OFFLINE]: 'Offline',
}

interface SyncStatusSectionProps {
  t: Translate
  syncStatus?: string | null
  isServerDown?: boolean
}

/** Shown only when there is a status. */
export function SyncStatusSection({ t, syncStatus, isServerDown }: SyncStatusSectionProps) {
  if (!syncStatus) return null
  // A status missing from the table gives undefined: the dot then carries no `data-status` and the
  // text stays empty, unless the server is down. That message goes before the text of any status,
  // while the dot keeps showing the status itself.
  const text = syncTexts[syncStatus]
  return (
    <SettingsRow title={t('sidebar.profile.sync.label', 'Sync Status')} data-tour="sync-toggle">
      <span className="line">
        <i className="sync-dot" data-status={text ? syncStatus : undefined} aria-hidden="true" />
        {isServerDown
          ? t('navigation.sync.unreachable', 'Server not reachable')
          : text && t(`sidebar.profile.sync.${syncStatus}`, text)}
      </span>
    </SettingsRow>
  )
}

/**
 * Copying may fail, for instance when the browser denies access to the clipboard. The error is
 * swallowed because the id stays visible as text.
 */
export function DeviceIdSection({ t, deviceId }: { t: Translate; deviceId: string }) {
  return (
    <SettingsRow title={t('settings.deviceId.title', 'Device ID')}>
      <code className="clip">{deviceId}</code>
      <IconButton
        icon={Copy}
        label={t('general.copy', 'Copy')}
        // The text can also be selected by hand.
        onClick={() => void writeText(deviceId).catch(() => {})}
      />
    </SettingsRow>
  )
}

/**
 * Switch for the offline copy. Switched on, a click only opens the dialog, and `change(false)`
 * runs once that is confirmed; cancelling leaves the switch as it was. Switched off, a click calls
 * `change(true)` directly.
 */
function OfflineRow() {
  const { t } = useTranslation()
  // The function itself is passed, so React calls it once for the first render. After that the
  // local state leads, and a change made elsewhere does not show until the row is mounted anew.
  const [isOn, setIsOn] = useState(isOfflineCachingOn)
  // True only after switching on in this visit, when the copy is still to come with the next
  // start. On a later mount it begins as false, and the text says that the application is kept.
  const [isNew, setIsNew] = useState(false)
  const [isAsking, setIsAsking] = useState(false)
  // Closes the dialog and shows the new state at once, without waiting for `setOfflineCaching`.
  // Since `isNew` takes the same value as `isOn`, switching off clears it too.
  const change = (next: boolean) => {
    setIsAsking(false)
    setIsOn(next)
    setIsNew(next)
    void setOfflineCaching(next)
  }
  return (
    <div className="settings-row" data-tour="offline-copy">
      <ToggleSwitch
        label={
          <>
            {t('settings.offline.title', 'Open without a network')}
            <small className="muted">
              {isOn
                ? isNew
                  ? t('settings.offline.soon', 'The next start puts the whole application on this device.')
                  : t('settings.offline.on', 'The whole application is kept on this device.')
                : t('settings.offline.off', 'Kelvora opens only with a network. Your data stays here.')}
            </small>
          </>
        }
        checked={isOn}
        onChange={() => (isOn ? setIsAsking(true) : change(true))}
      />
      <ConfirmDialog
        isOpen={isAsking}
        isDestructive
        title={t('settings.offline.confirmTitle', 'Remove the offline copy?')}
        message={t(
          'settings.offline.confirmText',
          'Kelvora then opens only with a network, and keeps no automatic backups on this device. Those that are here are deleted, your projects stay.',
        )}
        confirmText={t('settings.offline.confirm', 'Remove')}
        onConfirm={() => change(false)}
        onCancel={() => setIsAsking(false)}
      />
    </div>
  )
}

function VersionRow() {
  const { t } = useTranslation()
  const { handleHardRefresh } = useUiContext()
  const offline = useOfflineReason()
  const [isLoading, setIsLoading] = useState(false)
  // The row shows as loading while the refresh runs. The flag is taken back for the case that the
  // refresh resolves and this page is still there.
  const load = async () => {
    setIsLoading(true)
    await handleHardRefresh()
    setIsLoading(false)
  }
  return (
    <SettingsActionRow
      isLoading={isLoading}
      title={t('settings.version.title', 'Version {version}', { version: appVersion })}
      description={
        <a href="/licenses.txt" className="underline" target="_blank" rel="noreferrer">
          {t('settings.version.licenses', 'Open-source licenses')}
        </a>
      }
      icon={RefreshCw}
      actionLabel={t('settings.version.renew', 'Load the newest')}
      disabledReason={offline}
      onClick={() => void load()}
    />
  )
}
