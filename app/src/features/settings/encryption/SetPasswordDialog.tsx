import { useState } from 'react'
import { useCurrentUid } from '@/data/auth'
import { changeEncryptionPassword, setupEncryption } from '@/data/encryption'
import { useTranslation } from '@/i18n'
import { PasswordField } from '@/shared/components/PasswordField'
import { showToast } from '@/shared/services/showToast'
import { passwordProblem, SecretDialog } from './SecretDialog'

interface SetPasswordDialogProps {
  onRecoveryKey: (recoveryKey: string) => void
  onClose: () => void
}

export function SetPasswordDialog({ onRecoveryKey, onClose }: SetPasswordDialogProps) {
  const { t } = useTranslation()
  const uid = useCurrentUid() ?? ''
  const [password, setPassword] = useState('')
  const [repeated, setRepeated] = useState('')
  return (
    <SecretDialog
      title={t('encryption.setTitle', 'Set an encryption password')}
      description={t(
        'encryption.setText',
        'Contacts, invoices and other sensitive records then leave this device only as you can read them, on each of your devices.',
      )}
      action={t('encryption.set', 'Set password')}
      check={() =>
        passwordProblem(t, password) ??
        (password === repeated ? null : t('encryption.notSame', 'The two entries differ.'))
      }
      work={async () => onRecoveryKey((await setupEncryption(uid, password)).recoveryKey)}
      onClose={onClose}
    >
      <p className="secondary">
        {t(
          'encryption.setWaits',
          'You enter the password whenever you open Kelvora anew. Until then changes of these records wait on the device; all else syncs.',
        )}
      </p>
      <PasswordField
        kind="new"
        autoFocus
        label={t('encryption.password', 'Encryption password')}
        hint={t('encryption.rule', '8 characters or more')}
        value={password}
        onChange={setPassword}
      />
      <PasswordField
        kind="new"
        label={t('encryption.repeat', 'Once more')}
        value={repeated}
        onChange={setRepeated}
      />
    </SecretDialog>
  )
}

export function ChangeEncryptionPasswordDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const uid = useCurrentUid() ?? ''
  const [current, setCurrent] = useState('')
  const [password, setPassword] = useState('')
  return (
    <SecretDialog
      title={t('encryption.changeTitle', 'Change encryption password')}
      description={t('encryption.changeText', 'The recovery key stays the same.')}
      action={t('encryption.changeTitle', 'Change encryption password')}
      wrong={t('encryption.wrongPassword', 'This is not your encryption password.')}
      check={() =>
        current
          ? passwordProblem(t, password)
          : t('encryption.passwordMissing', 'Enter your encryption password.')
      }
      work={async () => {
        await changeEncryptionPassword(uid, current, password)
        showToast({ type: 'success', message: t('encryption.changed', 'Encryption password changed') })
      }}
      onClose={onClose}
    >
      <PasswordField
        autoFocus
        label={t('encryption.password', 'Encryption password')}
        value={current}
        onChange={setCurrent}
      />
      <PasswordField
        kind="new"
        label={t('encryption.newPassword', 'New encryption password')}
        hint={t('encryption.rule', '8 characters or more')}
        value={password}
        onChange={setPassword}
      />
    </SecretDialog>
  )
}
