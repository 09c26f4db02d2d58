import { FileKey } from 'lucide-react'
import { useRef, useState } from 'react'
import { readCertificateAsBase64 } from '@/data/elster/readCertificateAsBase64'
import type { SubmissionResult } from '@/data/elster/services/elsterFunctions'
import { useTranslation } from '@/i18n'
import { Button, FileInput, InlineErrorMessage } from '@/shared/components'
import { PasswordField } from '@/shared/components/PasswordField'
import { FiledNotice } from './FiledNotice'
import './ElsterSubmitPanel.css'

interface ElsterSubmitPanelProps {
  submit: (certBase64: string, pin: string) => Promise<SubmissionResult>
  /** Why nothing can be sent now. */
  disabledReason: string | undefined
}

/** Whoever has typed a wrong PIN types only that again. */
const isAboutPin = ({ message }: SubmissionResult) => /\bPIN\b/i.test(message)

/** Takes certificate and PIN for one filing, and forgets both with it. */
export function ElsterSubmitPanel({ submit, disabledReason }: ElsterSubmitPanelProps) {
  const { t } = useTranslation()
  const picker = useRef<HTMLInputElement>(null)
  const pinField = useRef<HTMLInputElement>(null)
  const [certificate, setCertificate] = useState<File | null>(null)
  const [pin, setPin] = useState('')
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState('')
  const [ticket, setTicket] = useState<string | null>(null)

  const send = async () => {
    if (!certificate || disabledReason || isBusy) return
    setIsBusy(true)
    setProblem('')
    try {
      const result = await submit(await readCertificateAsBase64(certificate), pin)
      if (!result.available)
        setProblem(t('accounting.elster.submit.unavailable', 'ELSTER submission is not available right now.'))
      else if (result.sent) {
        setTicket(result.transferTicket ?? '')
        setCertificate(null)
        setPin('')
      } else {
        const text = isAboutPin(result)
          ? t('accounting.elster.submit.error.pin', 'The PIN is wrong. Type it again.')
          : t('accounting.elster.submit.error.refused', 'The tax office has refused it.')
        setProblem(result.message ? `${text} (${result.message})` : text)
        if (isAboutPin(result)) {
          setPin('')
          pinField.current?.focus()
        }
      }
    } catch (error) {
      setProblem(
        (error instanceof Error && error.message) ||
          t(
            'accounting.elster.submit.error.generic',
            'The submission could not be completed. Please try again.',
          ),
      )
    } finally {
      setIsBusy(false)
    }
  }

  if (ticket !== null) return <FiledNotice ticket={ticket} />
  return (
    <form
      className="elster-submit"
      onSubmit={(event) => {
        event.preventDefault()
        void send()
      }}
    >
      <Button icon={FileKey} onClick={() => picker.current?.click()}>
        {certificate?.name ?? t('accounting.elster.submit.certificate', 'Choose certificate')}
      </Button>
      <FileInput
        ref={picker}
        label={t('accounting.elster.submit.certificate', 'Choose certificate')}
        accept=".pfx,.p12"
        onChoose={setCertificate}
      />
      <PasswordField ref={pinField} label="PIN" value={pin} onChange={setPin} />
      <InlineErrorMessage message={problem} />
      <Button
        type="submit"
        variant="primary"
        busy={isBusy}
        disabledReason={
          disabledReason ??
          (certificate && pin
            ? undefined
            : t('accounting.elster.submit.needs', 'Choose your certificate and type its PIN.'))
        }
      >
        {t('accounting.elster.submit.send', 'Send to the tax office')}
      </Button>
    </form>
  )
}
