/*
 * Leads through the login at a bank, the choice of a method or device and the TAN, and ends in a
 * preview of the statements that came. useBankConnection owns the current step; this dialog draws
 * it and hands the input back through login or proceed. A single submit handler serves the steps
 * before the preview, and mayGo tells whether their input is complete. Once the step is done,
 * PreviewStep takes the place of the dialog.
 */
import { useEffect, useState } from 'react'
import { bankRelay } from '@/core/banking'
import { FintsError } from '@/data/banking/fints/fintsError'
import type { BankAccount } from '@/data/records/bankAccounts'
import { useTranslation } from '@/i18n'
import { Button, Combobox, Dialog, Notice, Select, TextField } from '@/shared/components'
import { Spinner } from '@/shared/components/Spinner'
import { PreviewStep } from '../import/PreviewStep'
import { faultWords } from './faultWords'
import { type ConnectionStep, useBankConnection } from './useBankConnection'

interface ConnectDialogProps {
  /** The accounts of a connection that stands; none for a new one. */
  connected: readonly BankAccount[]
  /**
   * Handed on to PreviewStep alone; waiting in the earlier steps is shown by the dialog itself.
   */
  onBusy: (isBusy: boolean) => void
  onClose: () => void
}

/**
 * In a German IBAN the bank code follows the country and check digits: DE00 1234 5678 …, written
 * without spaces, gives 12345678. Other countries and missing IBANs give an empty string.
 */
const bankOf = (iban: string | null | undefined) => (iban?.startsWith('DE') ? iban.slice(4, 12) : '')

/** Connects a bank, and brings what was booked there. */
export function ConnectDialog({ connected, onBusy, onClose }: ConnectDialogProps) {
  const { t } = useTranslation()
  const connection = useBankConnection(connected)
  const { step, isBusy, fault } = connection
  const [banks, setBanks] = useState<readonly { id: string; name: string }[] | null>(null)
  // Set when the list of banks is refused. The login fields and the submit button then disappear,
  // and only the notice and Cancel remain.
  const [refusal, setRefusal] = useState<FintsError | null>(null)
  // The empty string becomes null, which stands for no bank chosen.
  const [bankId, setBankId] = useState<string | null>(bankOf(connected[0]?.iban) || null)
  // Secrets stay out of drafts, which are kept on the device.
  const [secrets, setSecrets] = useState({ login: '', pin: '', tan: '' })
  // Serves both the method and the device, as text; a method id is turned back into a number on
  // submit.
  const [choice, setChoice] = useState<string | null>(null)
  useEffect(() => {
    // Errors of other kinds are passed over here: banks stays null and the list of options is
    // empty.
    bankRelay.listInstitutions().then(setBanks, (error: unknown) => {
      if (error instanceof FintsError) setRefusal(error)
    })
  }, [])
  // Used for the preview only. finish comes first because the import may have added accounts that
  // have to be noted as part of the connection.
  const close = () => {
    connection.finish()
    onClose()
  }
  if (step.state === 'done') {
    return (
      <PreviewStep
        read={{
          kind: 'statements',
          source: 'sync',
          bank: nameOf(banks, bankId),
          statements: step.statements,
        }}
        notice={step.missed.map(({ iban, accountId, fault }) => (
          <Notice key={accountId} tone="warning">
            {t('banking.connect.missed', 'Nothing came from {account}: {reason}', {
              account: iban || accountId,
              reason: faultWords(t, fault),
            })}
          </Notice>
        ))}
        onBusy={onBusy}
        onClose={close}
      />
    )
  }
  const { login, pin, tan } = secrets
  const isLogin = step.state === 'login'
  // Login needs bank, name and PIN. A TAN step needs the TAN, unless it is decoupled and confirmed
  // elsewhere. The other steps need a choice.
  const mayGo = isLogin
    ? !!bankId && !!login && !!pin
    : step.state === 'tan'
      ? step.isDecoupled || !!tan
      : choice !== null
  const submit = () => {
    // Checked here as well as on the button, so a submit that comes another way sends nothing
    // twice and nothing incomplete.
    if (isBusy || !mayGo) return
    // PIN and TAN leave the state before the request starts, while the constants taken from it
    // above still hold them for this one call. The login name stays for another try.
    setSecrets({ ...secrets, pin: '', tan: '' })
    // Otherwise a chosen method would still count as the answer when the next step asks for a
    // device.
    setChoice(null)
    if (step.state === 'login') return connection.login(bankId ?? '', { login, pin })
    const { credentialId } = step
    // A decoupled step has nothing to type, so the credential goes alone and asks whether the
    // confirmation has arrived.
    if (step.state === 'tan') return connection.proceed(credentialId, step.isDecoupled ? {} : { tan })
    connection.proceed(
      credentialId,
      step.state === 'method' ? { methodId: Number(choice) } : { medium: choice ?? '' },
    )
  }
  // A fault of the connection takes precedence over the refused list.
  const told = fault ?? refusal
  return (
    <Dialog
      isOpen
      title={t('banking.connect.title', 'Connect bank')}
      onClose={onClose}
      onSubmit={submit}
      actions={
        <>
          <Button onClick={onClose}>{t('ui.cancel', 'Cancel')}</Button>
          {!refusal && (
            <Button type="submit" variant="primary" busy={isBusy} disabled={!mayGo}>
              {step.state === 'tan' && step.isDecoupled
                ? t('banking.connect.confirmed', 'I have confirmed it')
                : t('banking.columns.next', 'Next')}
            </Button>
          )}
        </>
      }
    >
      {told && <Notice tone={refusal ? 'warning' : 'error'}>{faultWords(t, told)}</Notice>}
      {isBusy && (
        <p className="line">
          <Spinner /> {t('banking.connect.asking', 'The bank is being asked …')}
        </p>
      )}
      {isLogin && !refusal && !isBusy && (
        <>
          <Combobox
            label={t('banking.connect.bank', 'Bank')}
            value={bankId}
            options={(banks ?? []).map(({ id, name }) => ({
              value: id,
              label: name,
              detail: id,
              keywords: id,
            }))}
            onChange={setBankId}
          />
          <TextField
            label={t('banking.connect.login', 'Login of your online banking')}
            autoComplete="off"
            value={login}
            onChange={(next) => setSecrets({ ...secrets, login: next })}
          />
          <TextField
            type="password"
            label="PIN"
            autoComplete="off"
            value={pin}
            hint={t('banking.connect.pinHint', 'It goes encrypted to your bank, and is stored nowhere.')}
            onChange={(next) => setSecrets({ ...secrets, pin: next })}
          />
        </>
      )}
      {!isBusy && <Confirmation step={step} choice={choice} onChoice={setChoice} />}
      {step.state === 'tan' && !step.isDecoupled && !isBusy && (
        <TextField
          label="TAN"
          autoComplete="one-time-code"
          value={tan}
          onChange={(next) => setSecrets({ ...secrets, tan: next })}
        />
      )}
    </Dialog>
  )
}

/**
 * Answers null while the banks are still loading, which can happen when a standing connection
 * brings its lines before the list arrives.
 */
const nameOf = (banks: readonly { id: string; name: string }[] | null, wanted: string | null) =>
  banks?.find(({ id }) => id === wanted)?.name ?? null

interface ConfirmationProps {
  step: ConnectionStep
  choice: string | null
  onChoice: (choice: string) => void
}

/** How the person confirms, or what the bank wants confirmed. */
function Confirmation({ step, choice, onChoice }: ConfirmationProps) {
  const { t } = useTranslation()
  if (step.state === 'tan') {
    // Only a picture embedded as a data URL is drawn, so showing it loads nothing from another
    // address. Without a challenge text the person is pointed to the app.
    return (
      <>
        <p>{step.challenge || t('banking.connect.confirm', 'Confirm it in the app of your bank.')}</p>
        {step.picture?.startsWith('data:image/') && (
          <img src={step.picture} alt={t('banking.connect.picture', 'Picture for your TAN device')} />
        )}
      </>
    )
  }
  // Login and done have nothing to confirm; from here on the step is a method or a medium.
  if (step.state !== 'method' && step.state !== 'medium') return null
  return (
    <Select
      label={
        step.state === 'method'
          ? t('banking.connect.method', 'How do you confirm?')
          : t('banking.connect.medium', 'On which device?')
      }
      value={choice}
      options={
        step.state === 'method'
          ? step.methods.map(({ id, name }) => ({ value: String(id), label: name }))
          : step.media.map((name) => ({ value: name, label: name }))
      }
      onChange={onChoice}
    />
  )
}
