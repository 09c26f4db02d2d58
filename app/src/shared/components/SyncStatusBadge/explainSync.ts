import type { useSaveStatus } from '@/core/state'
import { isClearedBySafari } from '@/data/integrity'
import { SYNC_STATUS, syncEngineState } from '@/data/sync'
import { type Translate, translatePlural } from '@/i18n'
import type { useSyncStatus } from '@/shared/hooks/sync/useSyncStatus'
import { eventBus } from '@/shared/services/eventBus'

interface Explanation {
  message: string
  action?: { label: string; onClick: () => void }
}

/** Why nothing travels, and what to do about it. `go` leads to another page. */
export function explainFailure(t: Translate, kind = '', go: (to: string) => void = () => {}): Explanation {
  if (kind === 'consent') {
    return {
      message: t('navigation.sync.consent', 'Not synced: syncing is switched off for this account'),
      action: {
        label: t('navigation.sync.toCloud', 'Cloud settings'),
        onClick: () => go('/settings?section=account#consents'),
      },
    }
  }
  if (kind === 'auth-expired') {
    return {
      message: t('navigation.sync.signIn', 'Not synced: sign in again to go on'),
      action: {
        label: t('account.reauth.title', 'Sign in again'),
        onClick: () => eventBus.publish('account:sign-in-again'),
      },
    }
  }
  if (kind === 'full') {
    return {
      message: t(
        'navigation.sync.full',
        'Not synced: the server has no room for more. Your changes wait on this device',
      ),
    }
  }
  return {
    message: t(
      'navigation.sync.refused',
      'Not synced: the server refuses this device. Kelvora tries again by itself',
    ),
    action: {
      label: t('navigation.sync.tryNow', 'Try now'),
      onClick: () => eventBus.publish('sync:requested'),
    },
  }
}

async function showFile(path: string, go: (to: string) => void): Promise<void> {
  const { addressOfFile } = await import('@/core/documents/addressOfFile')
  const address = await addressOfFile(path)
  if (address) go(address)
}

type Status = ReturnType<typeof useSyncStatus> & ReturnType<typeof useSaveStatus> & { hasAccount: boolean }

/** What the cloud means just now, in a sentence: on a phone nobody can point at it. `go` leads to another page. */
export function explainSync(t: Translate, now: Status, go: (to: string) => void): Explanation {
  const { status, pendingCount, lastSyncError, lockedCount, unreadableCount, refusedFiles } = now
  if (now.failure !== null || now.refused.length > 0) {
    return {
      message: t(
        'navigation.sync.whyNotSaved',
        'Your last changes are not saved on this device. Keep this page open: Kelvora tries again.',
      ),
      action: {
        label: t('navigation.sync.toBackup', 'Save a backup'),
        onClick: () => go('/settings?section=backup'),
      },
    }
  }
  if (now.isPending) return { message: t('navigation.sync.whySaving', 'Your last changes are being saved.') }
  if (status === SYNC_STATUS.ERROR) return explainFailure(t, lastSyncError?.kind, go)
  if (status === SYNC_STATUS.OFFLINE) {
    const reason = now.isServerDown
      ? t('navigation.sync.unreachable', 'Server not reachable')
      : t('navigation.sync.noConnection', 'No connection')
    return {
      message: pendingCount
        ? translatePlural(
            'navigation.sync.whyOffline',
            pendingCount,
            {
              one: '{reason}. {count} change is saved on this device, and syncs by itself later.',
              other: '{reason}. {count} changes are saved on this device, and sync by themselves later.',
            },
            { reason },
          )
        : t('navigation.sync.whyOfflineIdle', '{reason}. All that you do is saved on this device.', {
            reason,
          }),
    }
  }
  if (status === SYNC_STATUS.SYNCING)
    return { message: t('navigation.sync.whySyncing', 'Your account and this device are being compared.') }
  if (lockedCount) {
    return {
      message: t('navigation.sync.whyLocked', 'Some records wait for your encryption password.'),
      action: {
        label: t('navigation.sync.unlock', 'Unlock'),
        onClick: () => eventBus.publish('encryption:unlock'),
      },
    }
  }
  if (unreadableCount) {
    return {
      message: t(
        'navigation.sync.whyPartly',
        'Some records in the cloud can’t be read here. Your notifications say which.',
      ),
    }
  }
  if (refusedFiles.length) {
    return {
      message: translatePlural('navigation.sync.whyRefused', refusedFiles.length, {
        one: 'The server doesn’t take {count} of your files: it is on this device alone.',
        other: 'The server doesn’t take {count} of your files: they are on this device alone.',
      }),
      action: {
        label: t('navigation.sync.showFile', 'Show file'),
        onClick: () => void showFile(refusedFiles[0] ?? '', go),
      },
    }
  }
  if (now.hasAccount && !syncEngineState.currentUserUid) return explainFailure(t, 'consent', go)
  if (!syncEngineState.currentUserUid && isClearedBySafari()) {
    return {
      message: t(
        'install.forgetful',
        'Safari deletes what you plan here when you don’t open Kelvora for a week. Install it, or use an account.',
      ),
      action: {
        label: t('install.install', 'Install'),
        onClick: () => eventBus.publish('pwa-install:open'),
      },
    }
  }
  return {
    message: syncEngineState.currentUserUid
      ? t('navigation.sync.whySynced', 'Your work on this device is in your account too.')
      : t('navigation.sync.whyLocal', 'Saved on this device. With an account it is on your others too.'),
  }
}
