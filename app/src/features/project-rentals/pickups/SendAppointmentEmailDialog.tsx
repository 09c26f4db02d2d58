import { Mail, Send } from 'lucide-react'
import { useState } from 'react'
import { sendMail, UnsendableMail, useMailWay } from '@/core/mail'
import { useTranslation } from '@/i18n'
import { Button, Dialog, Notice, TextArea, TextField } from '@/shared/components'
import { useAskBeforeLeaving } from '@/shared/components/useAskBeforeLeaving'
import { useSenderName } from '@/shared/hooks/collab/useSenderName'
import { useIsChanged } from '@/shared/hooks/forms/useIsChanged'
import { reportWarn } from '@/shared/services/logger'
import { openMailProgram } from '@/shared/services/openMailProgram'
import { markAppointmentSent } from './markAppointmentSent'
import { pickupMailId } from './pickupMailId'

interface SendAppointmentEmailDialogProps {
  projectId: string
  providerId: string
  name: string
  email: string
  mail: { subject: string; text: string }
  onClose: () => void
}

/** Tells a provider when their gear is picked up, by the server or the person's own mail program. */
export function SendAppointmentEmailDialog({
  projectId,
  providerId,
  name,
  email,
  mail,
  onClose,
}: SendAppointmentEmailDialogProps) {
  const { t } = useTranslation()
  const way = useMailWay()
  const [to, setTo] = useState(email)
  const [subject, setSubject] = useState(mail.subject)
  const [text, setText] = useState(mail.text)
  const sender = useSenderName({ isLetter: true })
  const [isBusy, setIsBusy] = useState(false)
  const [problem, setProblem] = useState('')
  const { leave, release, question } = useAskBeforeLeaving({
    isChanged: useIsChanged([to, subject, text]),
    isBusy,
    onClose,
  })
  const write = () => {
    const words = [subject, text.replace(/\n/g, '\r\n')].map(encodeURIComponent)
    const address = to.trim()
    openMailProgram(`mailto:${encodeURIComponent(address)}?subject=${words[0]}&body=${words[1]}`, [address])
    markAppointmentSent(projectId, providerId, 'mailto')
    release()
    onClose()
  }
  const send = async () => {
    setIsBusy(true)
    sender.keep().catch(() => {}) // The mail bears the name all the same, and the next dialog asks again.
    try {
      const documentId = pickupMailId(projectId, providerId)
      const { typedName: senderName } = sender
      await sendMail({ type: 'rental', documentId, to: [to.trim()], subject, text, senderName })
      release()
      onClose()
    } catch (error) {
      reportWarn({ message: 'An appointment was not sent', error, source: 'SendAppointmentEmailDialog' })
      setProblem(
        error instanceof UnsendableMail && error.code === 'recipients'
          ? t('pickups.send.wrongAddress', 'Check the email address.')
          : t('pickups.send.failed', 'The mail was not kept. Send it with your mail program.'),
      )
    } finally {
      setIsBusy(false)
    }
  }
  const needsAddress = to.trim() ? undefined : t('pickups.send.noAddress', 'Write the email address first.')
  const isByServer = way === 'server'
  return (
    <Dialog
      isOpen
      isDraft
      title={t('pickups.send.to', 'Send appointment to {name}', { name })}
      onClose={() => leave()}
      actions={
        <>
          <Button
            variant={isByServer ? 'default' : 'primary'}
            icon={Mail}
            disabledReason={needsAddress}
            onClick={write}
          >
            {t('pickups.send.program', 'Open mail program')}
          </Button>
          {isByServer && (
            <Button
              variant="primary"
              icon={Send}
              busy={isBusy}
              disabledReason={needsAddress}
              onClick={() => void send()}
            >
              {t('pickups.send.send', 'Send')}
            </Button>
          )}
        </>
      }
    >
      {problem && <Notice tone="error">{problem}</Notice>}
      <TextField type="email" label={t('pickups.send.address', 'Email')} value={to} onChange={setTo} />
      <TextField label={t('pickups.send.subject', 'Subject')} value={subject} onChange={setSubject} />
      <TextArea label={t('pickups.send.text', 'Text')} rows={10} value={text} onChange={setText} />
      {isByServer && sender.field}
      {question}
    </Dialog>
  )
}
