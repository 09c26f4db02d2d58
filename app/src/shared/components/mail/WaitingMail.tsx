/*
 * Shows a mail that is still in the queue, with the reason and the buttons that fit its state.
 * `WaitingMail` finds the entry for a document, and `WaitingMailNotice` derives its text, tone and
 * buttons from that entry, the online state and one local flag. The entry itself is changed
 * through the functions of `@/core/mail`, so the notice keeps no copy of it.
 */
import { Check, Mail, RotateCw } from 'lucide-react'
import { useState } from 'react'
import { discardMail, noteSentByHand, readMailFiles, retryMail, useWaitingMail } from '@/core/mail'
import type { EmailQueueEntry } from '@/data/mail'
import { useTranslation } from '@/i18n'
import { useOnlineStatus } from '@/shared/hooks/ui/useOnlineStatus'
import { reportWarn } from '@/shared/services/logger'
import { Button } from '../Button'
import { DeleteButton } from '../DeleteButton'
import { Notice } from '../Notice'
import { writeInOwnProgram } from './ownMailProgram'
import { useMailFailureText } from './useMailFailureText'

/** A mail that has not left: why, and the ways out. */
export function WaitingMailNotice({ mail }: { mail: EmailQueueEntry }) {
  const { t } = useTranslation()
  const failureText = useMailFailureText()
  const isOnline = useOnlineStatus()
  // Lives as long as the notice is mounted. After a remount the mail counts as not handed over,
  // and the first set of buttons is back.
  const [wasHandedOver, setWasHandedOver] = useState(false)
  const { tempId, failure, isStuck, sendInput } = mail
  const { subject, text } = sendInput
  const to = sendInput.to.join(', ')
  const write = async () => {
    try {
      // The flag is set only on true. If somebody cancels sharing or saving, the answer is false
      // and the same button stays for another try.
      if (await writeInOwnProgram({ to, subject, text }, await readMailFiles(tempId))) setWasHandedOver(true)
    } catch (error) {
      reportWarn({ message: 'A mail was not handed over', error, source: 'WaitingMailNotice' })
    }
  }
  // The order matters: a handover hides an older failure, and a failure hides the network hint,
  // even offline.
  const why = wasHandedOver
    ? t('mails.waiting.byHand', 'Once it has left your mail program, say so here. Until then it stays.')
    : failure
      ? failureText(failure)
      : isOnline
        ? t('mails.waiting.soon', 'It leaves in a moment.')
        : t('mails.waiting.offline', 'It leaves by itself as soon as there is a network.')
  // Online and without a failure, discarding is the only way out. Being offline adds the own mail
  // program, a failure adds that and the retry, and a handover leaves just the confirmation beside
  // discarding.
  return (
    <Notice
      tone={isStuck ? 'error' : failure ? 'warning' : 'info'}
      title={
        failure
          ? t('mails.waiting.failed', 'The mail to {to} has not left', { to })
          : t('mails.waiting.title', 'The mail to {to} is waiting', { to })
      }
      actions={
        <>
          {wasHandedOver ? (
            <Button size="sm" icon={Check} onClick={() => noteSentByHand(tempId)}>
              {t('mails.waiting.hasLeft', 'It has left')}
            </Button>
          ) : (
            failure && (
              <Button size="sm" icon={RotateCw} onClick={() => void retryMail(tempId)}>
                {t('mails.waiting.again', 'Try again')}
              </Button>
            )
          )}
          {(failure || !isOnline) && !wasHandedOver && (
            <Button size="sm" icon={Mail} onClick={() => void write()}>
              {sendInput.files.length
                ? t('mails.byHand.write', 'Save PDF and write mail')
                : t('mails.byHand.open', 'Open mail program')}
            </Button>
          )}
          <DeleteButton
            label={t('mails.waiting.discard', 'Don’t send it')}
            onDelete={() => void discardMail(tempId)}
          />
        </>
      }
    >
      {why}
    </Notice>
  )
}

/** What still waits of the mails about a document; nothing where all have left. */
export function WaitingMail({ documentId }: { documentId: string }) {
  const mail = useWaitingMail(documentId)
  // The key remounts the notice when another mail takes its place. Without it, `wasHandedOver`
  // would carry over and offer "It has left" for a mail that was never handed over.
  return mail && <WaitingMailNotice key={mail.tempId} mail={mail} />
}
