import { useState } from 'react'
import { useCurrentUid } from '@/data/auth'
import { recoverEncryption, unlockEncryption } from '@/data/encryption'
import { useTranslation } from '@/i18n'
import { Button, TextField } from '@/shared/components'
import { PasswordField } from '@/shared/components/PasswordField'
import { passwordProblem, SecretDialog } from './SecretDialog'

/** Opens what waits for the encryption password, with that or with the recovery key. */
export function UnlockDialog({ onClose }: { onClose: () => void }) {
  const [isForgotten, setIsForgotten] = useState(false)
  return isForgotten ? (
    <RecoverDialog onClose={onClose} />
  ) : (
    <PasswordDialog onClose={onClose} onForgotten={() => setIsForgotten(true)} />
  )
}

function PasswordDialog({ onClose, onForgotten }: { onClose: () => void; onForgotten: () => void }) {
  const { t } = useTranslation()
  const uid = useCurrentUid() ?? ''
  const [password, setPassword] = useState('')
  return (
    <SecretDialog
      title={t('encryption.unlockTitle', 'Unlock encrypted records')}
      description={t('encryption.unlockText', 'They stay unlocked until you close Kelvora or load it anew.')}
      action={t('encryption.unlock', 'Unlock')}
      wrong={t('encryption.wrongPassword', 'This is not your encryption password.')}
      summary={
        <Button variant="quiet" onClick={onForgotten}>
          {t('encryption.forgotten', 'Forgotten?')}
        </Button>
      }
      check={() => (password ? null : t('encryption.passwordMissing', 'Enter your encryption password.'))}
      work={() => unlockEncryption(uid, password)}
      onClose={onClose}
    >
      <PasswordField
        autoFocus
        label={t('encryption.password', 'Encryption password')}
        value={password}
        onChange={setPassword}
      />
    </SecretDialog>
  )
}

function RecoverDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation()
  const uid = useCurrentUid() ?? ''
  const [recoveryKey, setRecoveryKey] = useState('')
  const [password, setPassword] = useState('')
  return (
    <SecretDialog
      title={t('encryption.recoverTitle', 'Choose a new encryption password')}
      description={t(
        'encryption.recoverText',
        'You need the recovery key that you saved when you set the password.',
      )}
      action={t('encryption.recover', 'Save and unlock')}
      wrong={t('encryption.wrongRecoveryKey', 'This is not your recovery key.')}
      check={() =>
        recoveryKey.trim()
          ? passwordProblem(t, password)
          : t('encryption.recoveryKeyMissing', 'Enter your recovery key.')
      }
      work={() => recoverEncryption(uid, recoveryKey, password)}
      onClose={onClose}
    >
      <TextField
        autoFocus
        label={t('encryption.recoveryKey', 'Recovery key')}
        autoComplete="off"
        autoCapitalize="characters"
        spellCheck={false}
        value={recoveryKey}
        onChange={setRecoveryKey}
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
