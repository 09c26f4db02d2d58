/*
 * Blocks the application with a question for the second factor. The verified factors in the stored
 * session decide which way is offered first, and `MethodSwitchRow` changes to another. One `code`
 * state and one submit handler serve all ways: `answer` picks the call for the current mode, and
 * `run` keeps the busy and error state. Besides answering, the dialog offers signing out.
 */
import { Fingerprint, KeyRound, LogOut, Smartphone } from 'lucide-react'
import { type FormEvent, useEffect, useState } from 'react'
import { readStoredSession, signOutHere } from '@/data/auth'
import { needClient } from '@/data/auth/authService'
import { answerWithPasskey } from '@/data/auth/passkeys'
import { enterCode, enterRecoveryCode, isAuthenticator, isPasskey } from '@/data/auth/secondFactor'
import { type Translate, useTranslation } from '@/i18n'
import { Button, ModalShell, Notice, TextField } from '@/shared/components'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { showToast } from '@/shared/services/showToast'
import { useAccountAction } from '../hooks/useAccountAction'
import './MfaChallengeDialog.css'

export type ChallengeMode = 'passkey' | 'totp' | 'recovery'

interface SwitchRowProps {
  t: Translate
  mode: ChallengeMode
  passkeyAvailable: boolean
  hasTotpFactor: boolean
  busy: boolean
  onSwitch: (mode: ChallengeMode) => void
}

/** The other ways to answer. */
export function MethodSwitchRow({
  t,
  mode,
  passkeyAvailable,
  hasTotpFactor,
  busy,
  onSwitch,
}: SwitchRowProps) {
  // The text is also the React key. While an answer is being checked the buttons are disabled, so
  // the mode cannot change under it.
  const way = (to: ChallengeMode, icon: typeof KeyRound, text: string) => (
    <Button key={text} variant="quiet" icon={icon} disabled={busy} onClick={() => onSwitch(to)}>
      {text}
    </Button>
  )
  const backToCode = () =>
    way('totp', Smartphone, t('mfa.challenge.backToCode', 'Back to authenticator code'))
  // With both kinds of factor, each mode offers the two others: 'totp' shows passkey and recovery
  // code, 'recovery' shows passkey and authenticator, 'passkey' shows authenticator and recovery
  // code.
  return (
    <div className="challenge-ways">
      {passkeyAvailable &&
        mode !== 'passkey' &&
        way('passkey', Fingerprint, t('mfa.challenge.usePasskey', 'Use a passkey instead'))}
      {mode === 'totp' &&
        way(
          'recovery',
          KeyRound,
          t('mfa.challenge.lostDevice', 'Lost your authenticator? Use a recovery code'),
        )}
      {mode === 'recovery' && hasTotpFactor && backToCode()}
      {mode === 'recovery' &&
        !hasTotpFactor &&
        passkeyAvailable &&
        way('passkey', Fingerprint, t('mfa.challenge.backToPasskey', 'Back to passkey'))}
      {mode === 'passkey' && hasTotpFactor && backToCode()}
      {mode === 'passkey' &&
        way('recovery', KeyRound, t('mfa.challenge.useRecoveryInstead', 'Use a recovery code'))}
    </div>
  )
}

/**
 * The dialog needs an `onClose`, but closing is not an answer.
 */
const stay = () => {}

/** Asks for the second factor until it is given. Without a network it steps aside, since the data is on the device. */
export function MfaChallengeDialog() {
  const { t } = useTranslation()
  const isOnline = useOnlineStatus()
  // Null until the session has been read, and nothing is drawn for that time. Afterwards it is an
  // object in which a kind of factor that the account lacks is undefined.
  const [factors, setFactors] = useState<{ totp?: string | undefined; passkey?: string | undefined } | null>(
    null,
  )
  // Null as long as nobody has switched. The default then follows the factors, and the code field
  // does not take the focus by itself.
  const [chosen, setChosen] = useState<ChallengeMode | null>(null)
  const [code, setCode] = useState('')
  const { isBusy, error, setError, run } = useAccountAction()

  useEffect(() => {
    void readStoredSession().then((session) => {
      // A factor whose setup was not completed is no way to answer, so just verified ones count.
      // Of each kind, the first is used.
      const all = (session?.user.factors ?? []).filter(({ status }) => status === 'verified')
      setFactors({ totp: all.find(isAuthenticator)?.id, passkey: all.find(isPasskey)?.id })
    })
  }, [])
  // This has to stay below all hooks, since React needs the same hooks on each render.
  if (!factors || !isOnline) return null
  // An authenticator goes before a passkey when the account has both.
  const mode = chosen ?? (factors.totp ? 'totp' : 'passkey')

  const answer = async () => {
    if (mode === 'passkey' && factors.passkey) return answerWithPasskey(await needClient(), factors.passkey)
    // People type the code as the app shows it, often with a gap: "123 456" fits the `maxLength`
    // of 7 and is sent as 123456.
    if (mode === 'totp' && factors.totp) return enterCode(factors.totp, code.replace(/\D/g, ''))
    // Sent as typed, since a recovery code may hold more than digits. If it is refused, this
    // throws and the warning below does not appear, which matters because that warning says the
    // factors are gone.
    await enterRecoveryCode(code)
    showToast({
      type: 'warning',
      duration: 12_000,
      title: t('mfa.challenge.removedTitle', 'Your account has no second factor now'),
      message: t('mfa.challenge.removed', 'Set up a new one in Settings. It brings new recovery codes.'),
    })
  }
  const handleSubmit = (event: FormEvent) => {
    event.preventDefault()
    // After a failure the field is emptied for the next attempt. The error stays visible, as it is
    // kept by `useAccountAction`.
    void run(answer).then((isDone) => !isDone && setCode(''))
  }
  const title = {
    totp: t('mfa.challenge.codeTitle', 'Enter your code'),
    passkey: t('mfa.challenge.passkeyTitle', 'Use your passkey'),
    recovery: t('mfa.challenge.recoveryTitle', 'Enter a recovery code'),
  }[mode]

  // The two text fields have different keys, so React builds a new one on a switch and `autoFocus`
  // works again. A code of nothing but spaces keeps the submit button disabled, while a passkey
  // needs no text at all.
  return (
    <ModalShell isOpen onClose={stay} keepOpenOutside label={title} width={440}>
      <form className="ui-dialog-body challenge" noValidate onSubmit={handleSubmit}>
        <h2>{title}</h2>
        {error && <Notice tone="error">{error}</Notice>}
        {mode === 'totp' && (
          <TextField
            key="totp"
            autoFocus={chosen !== null}
            className="challenge-code"
            label={t('mfa.challenge.codeHint', 'Your authenticator app shows six digits for Kelvora.')}
            inputMode="numeric"
            autoComplete="one-time-code"
            maxLength={7}
            value={code}
            onChange={setCode}
          />
        )}
        {mode === 'recovery' && (
          <TextField
            key="recovery"
            autoFocus
            label={t(
              'mfa.challenge.recoveryHint',
              'One of the ten codes that you saved. It removes all second factors.',
            )}
            autoComplete="off"
            autoCapitalize="characters"
            spellCheck={false}
            value={code}
            onChange={setCode}
          />
        )}
        {mode === 'passkey' && (
          <p className="secondary">
            {t('mfa.challenge.passkeyHint', 'Your device asks for your finger, face or PIN.')}
          </p>
        )}
        <Button type="submit" variant="primary" busy={isBusy} disabled={mode !== 'passkey' && !code.trim()}>
          {t('mfa.challenge.confirm', 'Continue')}
        </Button>
        <MethodSwitchRow
          t={t}
          mode={mode}
          passkeyAvailable={Boolean(factors.passkey)}
          hasTotpFactor={Boolean(factors.totp)}
          busy={isBusy}
          onSwitch={(next) => {
            // Both text fields share this state, so digits meant for the authenticator would
            // otherwise turn up in the recovery field.
            setCode('')
            // The message was about the way just left and would be misleading beside the new one.
            setError(null)
            setChosen(next)
          }}
        />
        <Button variant="quiet" icon={LogOut} onClick={() => void signOutHere()}>
          {t('account.signOut.action', 'Sign out')}
        </Button>
      </form>
    </ModalShell>
  )
}
