/*
 * Shows whether an encryption password protects the records in the cloud, and starts each action
 * on it. The status from `useEncryption` picks the rows, and `open` picks the one dialog that
 * belongs to a clicked row. Setting a password or making a new recovery key hands a key back,
 * which goes into `recoveryKey` and is shown in a dialog of its own. Without a network the actions
 * are disabled, since `offline` then holds the reason.
 */
import { KeyRound, Lock, LockKeyhole, LockKeyholeOpen, LockOpen } from 'lucide-react'
import { useEffect, useState } from 'react'
import { useCurrentUid } from '@/data/auth'
import { refreshKeys, regenerateRecoveryKey, switchOffEncryption, useEncryption } from '@/data/encryption'
import { useTranslation } from '@/i18n'
import { Status } from '@/shared/components'
import { SettingsActionRow } from '@/shared/components/SettingsActionRow'
import { SettingsCard, SettingsRow } from '@/shared/components/SettingsCard'
import { useOfflineReason } from '@/shared/hooks/ui/useOfflineReason'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { eventBus } from '@/shared/services/eventBus'
import { showToast } from '@/shared/services/showToast'
import { ConfirmedByPassword } from '../encryption/ConfirmedByPassword'
import { RecoveryKeyDialog } from '../encryption/RecoveryKeyDialog'
import { ChangeEncryptionPasswordDialog, SetPasswordDialog } from '../encryption/SetPasswordDialog'

/**
 * One value instead of four flags, so two of these dialogs can never be open together. Null means
 * that none is.
 */
type Open = 'set' | 'change' | 'newKey' | 'off' | null

/** Who can read the sensitive records in the cloud. */
export function EncryptionCard() {
  const { t } = useTranslation()
  const uid = useCurrentUid() ?? ''
  const isOnline = useOnlineStatus()
  // Besides `off`, `locked` and `unlocked` the card has to cope with a status that is not known
  // yet. `describe` handles that case.
  const status = useEncryption()
  const [open, setOpen] = useState<Open>(null)
  // Kept apart from `open`, because the dialogs that produce a key close through `close`, which
  // resets `open` alone. The key therefore stays on screen after its dialog has gone, until
  // `RecoveryKeyDialog` is closed and the key is dropped from this state.
  const [recoveryKey, setRecoveryKey] = useState<string | null>(null)
  const close = () => setOpen(null)
  // Runs again when the user changes or the network returns, so a card opened offline asks as soon
  // as it can. Offline it does not ask at all.
  useEffect(() => {
    if (isOnline) refreshKeys(uid).catch(() => {}) // The card says what it knows, and each action asks anew.
  }, [uid, isOnline])

  // False for `off` and also for an unknown status, so the row for setting a password appears in
  // both cases. Only its description tells them apart.
  const hasPassword = status === 'locked' || status === 'unlocked'
  const offline = useOfflineReason()
  // The order matters: a known `off` is stated even without a network. An unknown status gives no
  // text while online, and the offline sentence otherwise. Saying "Not set" there would claim
  // something that nobody has checked.
  const describe = () => {
    if (status === 'off') return t('encryption.none', 'Not set: whoever opens your account reads everything.')
    return isOnline
      ? undefined // the answer is on its way
      : t('encryption.unknown', 'You are offline. Whether it is set shows with a network.')
  }
  // A locked status shows the unlock row and the three rows for change, new key and switching off;
  // an unlocked one swaps the first for a plain status row. Unlocking is the one action that opens
  // no dialog from here: it publishes an event, and the card changes once `useEncryption` reports
  // another status.
  return (
    <SettingsCard
      id="encryption"
      title={t('encryption.title', 'Encryption')}
      text={t(
        'encryption.text',
        'Contacts, invoices and other sensitive records are encrypted in the cloud. With a password of its own, only you can read them there. Files such as receipts and photos are not encrypted.',
      )}
    >
      {!hasPassword && (
        <SettingsActionRow
          title={t('encryption.password', 'Encryption password')}
          description={describe()}
          icon={Lock}
          actionLabel={t('encryption.set', 'Set password')}
          disabledReason={offline}
          onClick={() => setOpen('set')}
        />
      )}
      {status === 'locked' && (
        <SettingsActionRow
          title={
            <Status level="triangle" compact={false}>
              {t('encryption.locked', 'Locked')}
            </Status>
          }
          description={t(
            'encryption.lockedText',
            'Changes of encrypted records wait until you enter the password.',
          )}
          icon={LockKeyholeOpen}
          actionLabel={t('encryption.unlock', 'Unlock')}
          variant="primary"
          disabledReason={offline}
          onClick={() => eventBus.publish('encryption:unlock')}
        />
      )}
      {status === 'unlocked' && (
        <SettingsRow
          title={
            <Status level="full" compact={false}>
              {t('encryption.unlocked', 'Unlocked')}
            </Status>
          }
          description={t('encryption.unlockedText', 'Until you close Kelvora or load it anew.')}
        />
      )}
      {hasPassword && (
        <>
          <SettingsActionRow
            title={t('encryption.password', 'Encryption password')}
            icon={LockKeyhole}
            actionLabel={t('encryption.change', 'Change')}
            disabledReason={offline}
            onClick={() => setOpen('change')}
          />
          <SettingsActionRow
            title={t('encryption.recoveryKey', 'Recovery key')}
            description={t('encryption.recoveryKeyText', 'Opens your records if you forget the password.')}
            icon={KeyRound}
            actionLabel={t('encryption.newKey', 'New key')}
            disabledReason={offline}
            onClick={() => setOpen('newKey')}
          />
          <SettingsActionRow
            title={t('encryption.off', 'Switch off')}
            description={t('encryption.offText', 'Whoever opens your account then reads everything again.')}
            icon={LockOpen}
            actionLabel={t('encryption.off', 'Switch off')}
            disabledReason={offline}
            onClick={() => setOpen('off')}
          />
        </>
      )}

      {open === 'set' && <SetPasswordDialog onRecoveryKey={setRecoveryKey} onClose={close} />}
      {open === 'change' && <ChangeEncryptionPasswordDialog onClose={close} />}
      {open === 'newKey' && (
        <ConfirmedByPassword
          title={t('encryption.newKeyTitle', 'New recovery key')}
          description={t('encryption.newKeyText', 'The older one no longer works after that.')}
          action={t('encryption.newKey', 'New key')}
          work={async (password) => setRecoveryKey((await regenerateRecoveryKey(uid, password)).recoveryKey)}
          onClose={close}
        />
      )}
      {open === 'off' && (
        <ConfirmedByPassword
          title={t('encryption.offTitle', 'Switch off the encryption password?')}
          description={t(
            'encryption.offExplain',
            'Your devices write the encrypted records anew. Whoever opens your account can then read them.',
          )}
          action={t('encryption.off', 'Switch off')}
          isDestructive
          work={async (password) => {
            // The message of success has to come after the await. If switching off fails, the
            // error leaves `work` for `ConfirmedByPassword`, and no toast appears.
            await switchOffEncryption(uid, password)
            showToast({ type: 'success', message: t('encryption.isOff', 'Encryption password switched off') })
          }}
          onClose={close}
        />
      )}
      {recoveryKey && <RecoveryKeyDialog recoveryKey={recoveryKey} onClose={() => setRecoveryKey(null)} />}
    </SettingsCard>
  )
}
