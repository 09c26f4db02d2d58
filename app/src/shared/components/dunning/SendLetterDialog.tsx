/*
 * Prepares the mail for a written letter and opens the mail dialog with it. The outer component
 * holds which letter is current, and the inner one makes its paper, its mail and the reason to
 * hold it back. When the open sum has changed, `renew` writes a new letter and passes it up, and
 * the outer component then mounts the inner one afresh for it. Until the effect has finished, the
 * dialog is already visible but has neither files nor a `tempId`.
 */
import { useEffect, useState } from 'react'
import { mailOf, noteLetterByHand, readLetterPdf, renewLetter, tokenOf } from '@/core/dunning'
import { hasLeft, namesOldSum, type WrittenLetter } from '@/data/dunning'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { currencyUnit } from '@/shared/utils/readAmount'
import { Button } from '..'
import { LetterDialog as MailDialog } from '../mail'
import { formatSum } from '../sales'

interface Prepared {
  /** The letter's paper; null where it could not be made. */
  files: readonly File[] | null
  /**
   * Comes from `tokenOf` for this letter and is passed on in `about` once the preparation is done.
   */
  tempId: string
}

interface SendLetterDialogProps {
  invoice: Invoice
  /** What of the invoice is still to be paid. */
  open: number
  letter: WrittenLetter
  /** The letter was written a moment ago. */
  isNew?: boolean
  onClose: () => void
}

/** People read over the mail that brings a letter, and send it; where money came in meanwhile, it is written anew. */
export function SendLetterDialog({ letter, isNew = false, ...rest }: SendLetterDialogProps) {
  // Stays null until the letter is written anew; from then on it takes the place of the `letter`
  // prop.
  const [renewed, setRenewed] = useState<WrittenLetter | null>(null)
  const current = renewed ?? letter
  // The key ties the inner state to one letter. A renewed letter with another id starts with
  // nothing prepared, so the old paper cannot be shown beside the new mail.
  return (
    <LetterMail
      key={current.id}
      {...rest}
      letter={current}
      isNew={isNew || renewed !== null}
      onRenewed={setRenewed}
    />
  )
}

interface LetterMailProps extends SendLetterDialogProps {
  onRenewed: (letter: WrittenLetter) => void
}

function LetterMail({ invoice, open, letter, isNew, onRenewed, onClose }: LetterMailProps) {
  const { t, locale } = useTranslation()
  // Undefined means still in the making, which differs from `files: null`, where making the paper
  // has failed.
  const [prepared, setPrepared] = useState<Prepared>()
  const { id, companyId } = invoice
  useEffect(() => {
    // Belongs to one run of the effect. The cleanup sets it to false, so a slow run for an earlier
    // letter cannot overwrite the result of a later one or set state after unmounting.
    let isCurrent = true
    const prepare = async () => {
      const tempId = await tokenOf(letter)
      // A failed paper is logged and becomes null instead of rejecting, so the `tempId` still
      // reaches the dialog.
      const file = await readLetterPdf({ ...(companyId && { companyId }) }, letter).catch(
        (error: unknown) => {
          reportWarn({ message: 'The paper of a letter was not made', error, source: 'SendLetterDialog' })
          return null
        },
      )
      // Token and paper are set together, so the dialog never has one of them from this run
      // without the other.
      if (isCurrent) setPrepared({ tempId, files: file && [file] })
    }
    void prepare()
    return () => {
      isCurrent = false
    }
  }, [letter, companyId])
  const mail = mailOf(invoice, letter)
  // A new letter is handed up and the dialog stays open with it. Without one there is nothing left
  // to send, so a toast says why and the dialog closes.
  const renew = async () => {
    const next = await renewLetter(id, letter, t('dunning.send.changed', 'The open sum has changed'))
    if (next) return onRenewed(next)
    showToast({
      type: 'info',
      message: t('dunning.letter.tooLate', 'This invoice has been paid or reminded meanwhile.'),
    })
    onClose()
  }
  // With nothing open there is only a reason, since a new letter would have nothing to ask for;
  // any other sum also offers to write it anew. It takes effect only for a letter that has not
  // left and still names an old sum.
  const hold = !open
    ? { reason: t('dunning.send.paid', 'Nothing of this invoice is open any more.') }
    : {
        reason: t(
          'dunning.send.oldSum',
          'By now {amount} {currency} are open. The letter names an old sum.',
          {
            amount: formatSum(open, locale),
            currency: currencyUnit(invoice.currency),
          },
        ),
        wayOut: (
          <Button size="sm" onClick={() => void renew()}>
            {t('dunning.send.renew', 'Write it anew')}
          </Button>
        ),
      }
  // Records the recipient from the prepared mail. The call is not awaited, and a failure is only
  // logged.
  const noteByHand = () =>
    void noteLetterByHand(id, letter, mail.to).catch((error: unknown) =>
      reportWarn({ message: 'A letter was not registered', error, source: 'SendLetterDialog' }),
    )
  return (
    <MailDialog
      title={
        isNew
          ? t('dunning.send.written', '{letter} is written', { letter: letter.sourcePayload.title })
          : t('dunning.send.title', 'Send {letter}', { letter: letter.sourcePayload.title })
      }
      about={{
        type: 'mahnung',
        documentId: id,
        mahnungId: letter.id,
        stage: letter.stage,
        companyId,
        ...(prepared && { tempId: prepared.tempId }),
      }}
      letter={mail}
      hold={!hasLeft(letter) && namesOldSum(letter, open) ? hold : undefined}
      files={prepared?.files}
      onSentByHand={noteByHand}
      onClose={onClose}
    />
  )
}
