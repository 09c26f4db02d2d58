import { Mail } from 'lucide-react'
import { useState } from 'react'
import { mailOf, mayLetterLeave, noteRecipients, readLetterPdf } from '@/core/dunning'
import type { WrittenLetter } from '@/data/dunning'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { saveFile } from '@/shared/utils/io/saveFile'
import { Button, Dialog, Notice, TextArea, TextField } from '..'

type State = 'ready' | 'busy' | 'handedOver' | 'otherFirst' | 'offline' | 'failed'

interface SendLetterDialogProps {
  invoice: Invoice
  letter: WrittenLetter
  /** It was written a moment ago. */
  isNew?: boolean
  onClose: () => void
}

/** Hands a letter and its words to the person's own mail program. */
export function SendLetterDialog({ invoice, letter, isNew = false, onClose }: SendLetterDialogProps) {
  const { t } = useTranslation()
  const [mail, setMail] = useState(() => mailOf(invoice, letter))
  const [state, setState] = useState<State>('ready')
  const set = (fields: Partial<typeof mail>) => setMail((before) => ({ ...before, ...fields }))

  const handOver = async () => {
    setState('busy')
    try {
      if (!(await mayLetterLeave(invoice.id, letter))) return setState('otherFirst')
    } catch (error) {
      reportWarn({ message: 'A letter was not registered', error, source: 'SendLetterDialog' })
      return setState('offline')
    }
    const file = await readLetterPdf(invoice, letter)
    if (!file || (await saveFile(file, file.name)).status === 'cancelled') return setState('ready')
    const recipients = mail.to
      .split(',')
      .map((one) => one.trim())
      .filter(Boolean)
    const words = [mail.subject, mail.text.replace(/\n/g, '\r\n')].map(encodeURIComponent)
    location.href = `mailto:${recipients.map(encodeURIComponent).join(',')}?subject=${words[0]}&body=${words[1]}`
    noteRecipients(invoice.id, letter.id, recipients)
    setState('handedOver')
  }
  const savePdf = async () => {
    const file = await readLetterPdf(invoice, letter)
    if (file) await saveFile(file, file.name)
  }
  const run = (work: () => Promise<void>) => () =>
    void work().catch((error: unknown) => {
      reportWarn({ message: 'A letter was not handed over', error, source: 'SendLetterDialog' })
      setState('failed')
    })
  const notes = {
    handedOver: t('dunning.send.attach', 'The PDF is saved. Attach it to the mail.'),
    otherFirst: t(
      'dunning.send.otherFirst',
      'Another device has sent this letter already. It will stand here in a moment.',
    ),
    offline: t('dunning.send.offline', 'Without a connection the mail has to wait. The letter is kept.'),
    failed: t('dunning.send.failed', 'The PDF was not made. Try again.'),
  }
  const isOver = state === 'handedOver' || state === 'otherFirst'
  return (
    <Dialog
      isOpen
      title={
        isNew
          ? t('dunning.send.written', '{letter} is written', { letter: letter.sourcePayload.title })
          : t('dunning.send.title', 'Send {letter}', { letter: letter.sourcePayload.title })
      }
      onClose={onClose}
      actions={
        isOver ? (
          <Button variant="primary" onClick={onClose}>
            {t('common.done', 'Done')}
          </Button>
        ) : (
          <>
            <Button onClick={run(savePdf)}>{t('dunning.send.pdf', 'Save PDF')}</Button>
            <Button variant="primary" icon={Mail} busy={state === 'busy'} onClick={run(handOver)}>
              {t('dunning.send.write', 'Save PDF and write mail')}
            </Button>
          </>
        )
      }
    >
      {state in notes && (
        <Notice tone={state === 'handedOver' ? 'success' : state === 'failed' ? 'error' : 'info'}>
          {notes[state as keyof typeof notes]}
        </Notice>
      )}
      <TextField
        type="email"
        multiple
        label={t('dunning.send.to', 'To')}
        value={mail.to}
        onChange={(to) => set({ to })}
      />
      <TextField
        label={t('dunning.send.subject', 'Subject')}
        value={mail.subject}
        onChange={(subject) => set({ subject })}
      />
      <TextArea
        label={t('dunning.send.text', 'Text')}
        rows={10}
        value={mail.text}
        onChange={(text) => set({ text })}
      />
    </Dialog>
  )
}
