/*
 * Turns what loading or reading the stored data has found into toasts: data of a newer layout,
 * warnings, lost parts and records brought back from a backup. `loadAppState` imports it on
 * demand, and damage found at the start or later goes through the same two helpers.
 */
import { type StorageWarning, storageText } from '@/data/storage-service'
import { translate } from '@/i18n'
import { showToast } from '@/shared/services/showToast'
import { hardRefresh } from '../updates/staleBundleGuard'

/**
 * Runs at start and is also handed to `refuseEdits`, so it has to bear being called again.
 */
export function announceNewerData() {
  showToast({
    type: 'error',
    code: 'UPDATE_REQUIRED',
    persist: true,
    topic: 'newerData',
    title: translate('storage.newerData', 'Kelvora has to be updated'),
    message: translate(
      'storage.newerDataMessage',
      'A newer version has saved your data. Until you update, you see the latest backup and can’t change anything.',
    ),
    action: { label: translate('storage.update', 'Update'), onClick: () => void hardRefresh() },
  })
}

function announceWarning(warning: StorageWarning, lost: readonly string[] = []) {
  showToast({ type: 'warning', persist: true, message: [storageText(warning), ...lost].join('\n') })
}

function announceRecovered(recovered: readonly string[]) {
  showToast({
    type: 'warning',
    persist: true,
    title: translate('storage.recovered', 'Back from a backup: {names}', { names: recovered.join(', ') }),
    message: translate(
      'storage.recoveredMessage',
      'This was damaged on the device. You see it as it was in the last backup; changes since then may be missing.',
    ),
  })
}

interface Damage {
  /** Names of damaged records that came back from a backup. */
  recovered: readonly string[]
  lost: readonly string[]
}

export function announceDamage({ recovered, lost }: Damage) {
  if (lost.length) announceWarning('partsUnreadable', lost)
  if (recovered.length) announceRecovered(recovered)
}

export function announceLoaded(warnings: readonly StorageWarning[], { recovered, lost }: Damage) {
  // Names of lost parts belong to one warning: with two warnings and `lost` of `['a']`, only the
  // `partsUnreadable` toast gains a line `a`.
  for (const warning of warnings) announceWarning(warning, warning === 'partsUnreadable' ? lost : [])
  if (recovered.length) announceRecovered(recovered)
}
