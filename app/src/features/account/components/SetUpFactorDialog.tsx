import { useState } from 'react'
import { needClient } from '@/data/auth/authService'
import { createPasskey } from '@/data/auth/passkeys'
import { createRecoveryCodes } from '@/data/auth/recoveryCodes'
import { enterCode, type NewAuthenticator, startAuthenticator } from '@/data/auth/secondFactor'
import { useTranslation } from '@/i18n'
import { Notice, ServerDialog, TextField } from '@/shared/components'
import { useAuthContext } from '@/shared/contexts/appContexts'
import { useAccountAction } from '../hooks/useAccountAction'
import { ProofDialog } from './ProofDialog'
import './SetUpFactorDialog.css'

interface SetUpFactorDialogProps {
  kind: 'totp' | 'webauthn'
  /** The first one closes all other devices out, and brings recovery codes. */
  isFirst: boolean
  onCodes: (codes: readonly string[]) => void
  onClose: () => void
}

export function SetUpFactorDialog({ kind, isFirst, onCodes, onClose }: SetUpFactorDialogProps) {
  const { t } = useTranslation()
  const { user } = useAuthContext().auth
  const [name, setName] = useState('')
  const [started, setStarted] = useState<NewAuthenticator | null>(null)
  const finish = async () => {
    if (user) onCodes(await createRecoveryCodes(user.uid))
  }

  if (started) return <FirstCodeDialog authenticator={started} onDone={finish} onClose={onClose} />
  const isPasskey = kind === 'webauthn'
  return (
    <ProofDialog
      title={
        isPasskey
          ? t('account.signingIn.addPasskey', 'Add passkey')
          : t('account.factor.title', 'Set up an authenticator app')
      }
      isChanged={name.trim() !== ''}
      description={
        isFirst
          ? t(
              'account.factor.first',
              'Your other devices are signed out, and sign in with the second factor from then on.',
            )
          : undefined
      }
      action={isPasskey ? t('account.signingIn.addPasskey', 'Add passkey') : t('account.next', 'Next')}
      onProven={async () => {
        if (!isPasskey) {
          setStarted(await startAuthenticator())
          return 'stay'
        }
        await createPasskey(await needClient(), name.trim() || t('account.factor.thisDevice', 'This device'))
        return finish()
      }}
      onClose={onClose}
    >
      {isPasskey && (
        <TextField
          label={t('account.factor.name', 'Name of the passkey')}
          placeholder={t('account.factor.thisDevice', 'This device')}
          maxLength={60}
          value={name}
          onChange={setName}
        />
      )}
    </ProofDialog>
  )
}

interface FirstCodeDialogProps {
  authenticator: NewAuthenticator
  onDone: () => Promise<void>
  onClose: () => void
}

function FirstCodeDialog({ authenticator, onDone, onClose }: FirstCodeDialogProps) {
  const { t } = useTranslation()
  const [code, setCode] = useState('')
  const { isBusy, error, run } = useAccountAction()
  const submit = async () => {
    const isDone = await run(async () => {
      await enterCode(authenticator.id, code.replace(/\D/g, ''))
      await onDone()
    })
    if (isDone) onClose()
    else setCode('')
  }
  return (
    <ServerDialog
      title={t('account.factor.title', 'Set up an authenticator app')}
      description={t(
        'account.factor.scan',
        'Scan this with the app, or type the key into it. Then enter the code that it shows.',
      )}
      action={t('account.factor.confirm', 'Turn on')}
      isBusy={isBusy}
      onClose={onClose}
      onSubmit={submit}
    >
      {error && <Notice tone="error">{error}</Notice>}
      <div className="factor-code">
        <img
          src={authenticator.picture}
          alt={t('account.factor.picture', 'QR code for the authenticator app')}
        />
        <code className="grow">{authenticator.secret.replace(/(.{4})(?=.)/g, '$1 ')}</code>
      </div>
      <TextField
        label={t('account.factor.code', 'Six-digit code')}
        inputMode="numeric"
        autoComplete="one-time-code"
        maxLength={7}
        value={code}
        onChange={setCode}
      />
    </ServerDialog>
  )
}
