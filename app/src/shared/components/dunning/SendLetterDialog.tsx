import { useEffect, useState } from 'react'
import { mailOf, noteLetterSent, readLetterPdf, registerLetter, tokenOf } from '@/core/dunning'
import type { WrittenLetter } from '@/data/dunning'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { LetterDialog as MailDialog } from '../mail'

interface Prepared {
  /** Null where the paper could not be made. */
  files: readonly File[] | null
  tempId: string
}

interface SendLetterDialogProps {
  invoice: Invoice
  letter: WrittenLetter
  /** It was written a moment ago. */
  isNew?: boolean
  onClose: () => void
}

/** People read over the mail that brings a letter, and send it. */
export function SendLetterDialog({ invoice, letter, isNew = false, onClose }: SendLetterDialogProps) {
  const { t } = useTranslation()
  const [prepared, setPrepared] = useState<Prepared>()
  const { id, companyId } = invoice
  useEffect(() => {
    let isCurrent = true
    const prepare = async () => {
      const tempId = await tokenOf(letter)
      const file = await readLetterPdf({ ...(companyId && { companyId }) }, letter).catch(
        (error: unknown) => {
          reportWarn({ message: 'The paper of a letter was not made', error, source: 'SendLetterDialog' })
          return null
        },
      )
      if (isCurrent) setPrepared({ tempId, files: file && [file] })
    }
    void prepare()
    return () => {
      isCurrent = false
    }
  }, [letter, companyId])
  const mail = mailOf(invoice, letter)
  const noteByHand = () => {
    const note = async () => {
      await noteLetterSent(id, letter.id, { messageId: null, recipients: mail.to ? [mail.to] : [] })
      await registerLetter(id, letter)
    }
    note().catch((error: unknown) =>
      reportWarn({ message: 'A letter was not registered', error, source: 'SendLetterDialog' }),
    )
  }
  return (
    <MailDialog
      title={
        isNew
          ? t('dunning.send.written', '{letter} is written', { letter: letter.sourcePayload.title })
          : t('dunning.send.title', 'Send {letter}', { letter: letter.sourcePayload.title })
      }
      about={{
        ...{ type: 'mahnung', documentId: id, mahnungId: letter.id, stage: letter.stage, companyId },
        ...(prepared && { tempId: prepared.tempId }),
      }}
      letter={mail}
      files={prepared?.files}
      onSentByHand={noteByHand}
      onClose={onClose}
    />
  )
}
