import { Check, Mail, Paperclip, Send, Share2 } from 'lucide-react'
import { type ReactNode, useState } from 'react'
import { useIssuer } from '@/core/companies'
import { type NewMail, sendMail, UnsendableMail, useMailWay } from '@/core/mail'
import { rememberedBackendConfig } from '@/data/backendClient'
import { withLink } from '@/data/mail'
import { useTranslation } from '@/i18n'
import { useIsChanged } from '@/shared/hooks/forms/useIsChanged'
import { useFileFailure } from '@/shared/hooks/storage/useFileFailure'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { Button } from '../Button'
import { Dialog } from '../Dialog'
import { Fold } from '../Fold'
import { Notice } from '../Notice'
import { TextArea, TextField } from '../TextField'
import { ToggleSwitch } from '../ToggleSwitch'
import { useAskBeforeLeaving } from '../useAskBeforeLeaving'
import { LostLinkNotice } from './LostLinkNotice'
import { canShareFiles, type WrittenMail, writeInOwnProgram } from './ownMailProgram'
import { useRecipientCheck } from './useRecipientCheck'

interface LetterDialogProps {
  title: string
  about: Pick<NewMail, 'type' | 'documentId' | 'mahnungId' | 'stage' | 'companyId' | 'tempId'>
  /** What the mail begins with, placeholders filled in. */
  letter: WrittenMail
  /** What the mail leads to, whatever is done to its text. */
  link?: string | null
  /** Files of the mail: undefined while they are made, null where that failed. */
  files: readonly File[] | null | undefined
  /** Called when the mail went by the person's own mail program, or on paper. */
  onSentByHand: () => void
  /** Called when the mail is kept, and leaves by itself. */
  onSent?: () => void
  onClose: () => void
  /** Why the mail should not go like this, and the way out. */
  hold?: { reason: string; wayOut?: ReactNode } | undefined
  /** What else can be chosen for this kind of mail. */
  children?: ReactNode
}

/** A signature takes the place of the bare name at the end. */
function signed(text: string, signature: string, name: string): string {
  if (!signature) return text
  const end = text.trimEnd()
  const isNamed = !!name && text.trimEnd().endsWith(`\n${name}`)
  return isNamed ? end.slice(0, -name.length) + signature : `${end}\n\n${signature}`
}

/** People read over what goes to a customer, and send it. */
export function LetterDialog({
  title,
  about,
  letter,
  link,
  files,
  onSentByHand,
  onSent,
  onClose,
  hold,
  children,
}: LetterDialogProps) {
  const { t } = useTranslation()
  const explain = useFileFailure()
  const { name, mail: defaults } = useIssuer(about.companyId ? { companyId: about.companyId } : undefined)
  const way = useMailWay()
  const isOnline = useOnlineStatus()
  const [fields, setFields] = useState(() => ({
    ...letter,
    text: signed(letter.text, defaults.signature?.trim() ?? '', name),
    cc: '',
    bcc: '',
    ccSelf: !!defaults.ccSelf,
  }))
  const [prefersOwn, setPrefersOwn] = useState(false)
  const [wasHandedOver, setWasHandedOver] = useState(false)
  const [fault, setFault] = useState<UnsendableMail['code'] | 'storage'>()
  const [isBusy, setIsBusy] = useState(false)
  const isOwn = way !== 'server' || prefersOwn
  const canShare = canShareFiles(files)
  const { leave, release, question } = useAskBeforeLeaving({
    isChanged: useIsChanged(Object.values(fields)) && !wasHandedOver,
    onClose,
  })
  const recipients = useRecipientCheck(fields.to)
  const set = (changes: Partial<typeof fields>) => {
    setFault(undefined)
    setFields((known) => ({ ...known, ...changes }))
  }
  const whyNot =
    hold?.reason ?? (files === null ? t('mails.noPaper', 'The PDF could not be made') : undefined)

  const send = async () => {
    if (!files || isBusy || !recipients.check()) return
    const { to, cc, bcc, ...words } = { ...fields, text: withLink(fields.text, link) }
    setIsBusy(true)
    try {
      await sendMail({ ...about, ...words, to: [to], cc: [cc], bcc: [bcc], files })
    } catch (error) {
      reportWarn({ message: 'A mail was not kept', error, source: 'LetterDialog' })
      setFault(error instanceof UnsendableMail ? error.code : 'storage')
      return setIsBusy(false)
    }
    release()
    if (!isOnline) {
      showToast({
        message: t('mails.kept', 'Kept on this device. It leaves as soon as there is a network.'),
        type: 'info',
      })
    }
    onSent?.()
    onClose()
  }
  const write = async () => {
    try {
      if (files && (await writeInOwnProgram({ ...fields, text: withLink(fields.text, link) }, files)))
        setWasHandedOver(true)
    } catch (error) {
      reportWarn({ message: 'A mail was not handed over', error, source: 'LetterDialog' })
    }
  }
  const markSent = () => {
    release()
    onSentByHand()
    onClose()
  }
  const faults: Record<NonNullable<typeof fault>, string> = {
    recipients: t('mails.fault.recipients', 'Check the addresses: 10 in each field, parted by commas.'),
    words: t('mails.fault.words', 'Write a subject and a text.'),
    'reply-to': t('mails.fault.replyTo', 'Check the address for answers in the settings.'),
    'too-large': t('mails.fault.tooLarge', 'The files have more than 15 MB. Send a link instead.'),
    storage: explain(
      t('mails.fault.storage', 'The mail could not be kept on this device. Free some space, and try again.'),
    ),
    'no-account': t('mails.fault.account', 'Sign in to send it from here.'),
    'no-consent': t('mails.fault.consent', 'Cloud sync is off, so nothing leaves this device by itself.'),
  }
  return (
    <Dialog
      isOpen
      isDraft
      title={title}
      onClose={() => leave()}
      onSubmit={() => !hold && void (isOwn ? write() : send())}
      actions={
        isOwn ? (
          <>
            <Button variant={wasHandedOver ? 'primary' : 'default'} icon={Check} onClick={markSent}>
              {t('mails.byHand.mark', 'Mark as sent')}
            </Button>
            <Button
              variant={wasHandedOver ? 'default' : 'primary'}
              icon={canShare ? Share2 : Mail}
              busy={files === undefined}
              disabledReason={whyNot}
              onClick={() => void write()}
            >
              {canShare
                ? t('mails.byHand.share', 'Share with PDF')
                : t('mails.byHand.write', 'Save PDF and write mail')}
            </Button>
          </>
        ) : (
          <>
            <Button onClick={() => setPrefersOwn(true)}>{t('mails.byHand.choose', 'Another way')}</Button>
            <Button
              type="submit"
              variant="primary"
              icon={Send}
              busy={files === undefined || isBusy}
              disabledReason={whyNot}
            >
              {t('mails.send', 'Send')}
            </Button>
          </>
        )
      }
    >
      {hold && (
        <Notice tone="warning" actions={hold.wayOut}>
          {hold.reason}
        </Notice>
      )}
      {fault && <Notice tone="error">{faults[fault]}</Notice>}
      {wasHandedOver ? (
        <Notice tone="success">
          {canShare
            ? t('mails.byHand.shared', 'Once the mail has left, mark it as sent.')
            : t(
                'mails.byHand.attach',
                'The PDF is saved. Attach it to the mail, and mark it as sent once that has left.',
              )}
        </Notice>
      ) : (
        !fault && !hold && way !== 'server' && <Notice>{faults[way]}</Notice>
      )}
      {!isOwn && rememberedBackendConfig()?.sendsMails === false && (
        <Notice tone="warning">
          {t(
            'mails.noServer',
            'This server has no way to send mails yet. It keeps them for whoever runs it.',
          )}
        </Notice>
      )}
      <TextField
        {...(!isOwn && recipients.field)}
        type="email"
        multiple
        label={t('mails.to', 'To')}
        value={fields.to}
        onChange={(to) => set({ to })}
      />
      {!isOwn && (
        <Fold title={t('mails.copies', 'Copies')} isOpen={fields.ccSelf}>
          <TextField
            type="email"
            multiple
            label={t('mails.cc', 'Cc')}
            value={fields.cc}
            onChange={(cc) => set({ cc })}
          />
          <TextField
            type="email"
            multiple
            label={t('mails.bcc', 'Bcc')}
            value={fields.bcc}
            onChange={(bcc) => set({ bcc })}
          />
          <ToggleSwitch
            label={t('mails.ccSelf', 'Copy to me')}
            checked={fields.ccSelf}
            onChange={() => set({ ccSelf: !fields.ccSelf })}
          />
        </Fold>
      )}
      <TextField
        label={t('mails.subject', 'Subject')}
        value={fields.subject}
        onChange={(subject) => set({ subject })}
      />
      <TextArea
        label={t('mails.text', 'Text')}
        rows={9}
        value={fields.text}
        onChange={(text) => set({ text })}
      />
      <LostLinkNotice text={fields.text} link={link} />
      {children}
      {files?.map(({ name }) => (
        <p key={name} className="line muted">
          <Paperclip aria-hidden="true" />
          <span className="clip">{name}</span>
        </p>
      ))}
      {question}
    </Dialog>
  )
}
