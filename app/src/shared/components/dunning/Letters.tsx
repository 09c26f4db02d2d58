/*
 * Lists the letters already written for one invoice and offers the steps that follow: save, send,
 * mark as sent, withdraw, or write the next stage. Stored letters come from the invoice itself,
 * while the next stage is worked out on each render from `listOverdue` and today's date. Three
 * local states decide which dialog is mounted beside the list: one for writing, one holding the
 * letter to send, one for withdrawing. The dialogs do their own work and only report back through
 * `onClose`, which resets the matching state.
 */
import { BellRing, Check, Ellipsis, FileDown, Mail, Undo2 } from 'lucide-react'
import { useState } from 'react'
import { financialsOf, noteLetterByHand, readLetterPdf } from '@/core/dunning'
import { hasLeft, isWritten, lastLetterOf, listOverdue, type WrittenLetter } from '@/data/dunning'
import { invoiceActionPermissions } from '@/data/invoices'
import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { exportFile } from '@/shared/hooks/documents/exportFile'
import { useToday } from '@/shared/hooks/ui/useToday'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { currencyUnit } from '@/shared/utils/readAmount'
import { Button, IconButton, Menu } from '..'
import { formatSum } from '../sales'
import { LetterDialog } from './LetterDialog'
import { OpenFees } from './OpenFees'
import { SendLetterDialog } from './SendLetterDialog'
import { WithdrawDialog } from './WithdrawDialog'
import './Letters.css'

interface LettersProps {
  /** An invoice of these books, or one of another program, as `asInvoice` shows it. */
  invoice: Invoice
  /** What of the invoice is still to be paid. */
  open: number
  /** The next letter is offered only once it is due. */
  waits?: boolean
}

/** The letters of an invoice that was not paid in time, and the way to the next one. Nothing where there is neither. */
export function Letters({ invoice, open, waits = false }: LettersProps) {
  const { t, locale } = useTranslation()
  const [isWriting, setIsWriting] = useState(false)
  const [sent, setSent] = useState<WrittenLetter | null>(null)
  const [isWithdrawing, setIsWithdrawing] = useState(false)
  const { mahnungen = [], currency = 'EUR' } = invoice
  // The same financials feed `listOverdue` and supply the stage names, so the offered stage index
  // and its label come from one source.
  const financials = financialsOf(invoice)
  const { dunningStageNames: names } = financials
  // Only one invoice goes in, so the first row is the one wanted; `row` is undefined when the list
  // comes back empty.
  const [row] = listOverdue([invoice], financials, useToday())
  // `??` rather than `||`, because index 0 is a real stage and must not turn into null.
  const next = row?.nextStageIndex ?? null
  // With `waits` set, a row that is not due yet gives no button; without it, any next stage will
  // do. For example, 120 open and stage 1 not yet due gives false with `waits`, and otherwise
  // leaves the answer to the permission.
  const mayWrite =
    open > 0 && next !== null && (row?.isDue || !waits) && invoiceActionPermissions(invoice).canIssueMahnung
  // The menu compares letters with this one by identity, so Withdraw appears only on the row that
  // holds the very same object; a copy would match no row.
  const last = lastLetterOf(invoice)
  // `isWriting` keeps the section mounted while the dialog is open. Without it, an invoice that
  // has no letters and stops being writable would take the dialog away in the middle of the work.
  if (!mahnungen.length && !mayWrite && !isWriting) return null
  // One catch covers both making the file and exporting it, so a failure of either shows the same
  // toast.
  const savePdf = async (letter: WrittenLetter) => {
    try {
      const file = await readLetterPdf(invoice, letter)
      // Without a file nothing is exported, and no error is shown either.
      if (file) await exportFile(file, file.name)
    } catch {
      // Whoever makes papers has logged it.
      showToast({
        type: 'error',
        message: t('dunning.send.failed', 'The PDF was not made. Try again.'),
        code: 'PDF_GENERATION_FAILED',
      })
    }
  }
  /** Notes that somebody got the letter on paper. */
  const noteSent = (letter: WrittenLetter) =>
    void noteLetterByHand(invoice.id, letter, '').catch((error: unknown) =>
      reportWarn({ message: 'A letter was not registered', error, source: 'Letters' }),
    )
  return (
    <section className="letters">
      <h2>{t('dunning.letters.title', 'Reminders')}</h2>
      {mahnungen.length > 0 && (
        <ul>
          {mahnungen.map((letter) => (
            <li key={letter.id}>
              <span className="muted">{formatDate(letter.sentAt)}</span>
              <span className={letter.withdrawn ? 'grow clip withdrawn' : 'grow clip'}>
                {isWritten(letter) ? letter.sourcePayload.title : names[letter.stage]}
                {isWritten(letter) && !letter.withdrawn && !hasLeft(letter) && (
                  <small className="muted">{t('dunning.letters.notSent', 'Not sent yet')}</small>
                )}
              </span>
              <b>
                {formatSum(letter.totalDemanded ?? 0, locale)} {currencyUnit(currency)}
              </b>
              <Menu
                trigger={<IconButton icon={Ellipsis} label={t('ui.more', 'More')} />}
                items={[
                  isWritten(letter) && {
                    label: t('dunning.send.pdf', 'Save PDF'),
                    icon: FileDown,
                    onSelect: () => void savePdf(letter),
                  },
                  isWritten(letter) &&
                    !letter.withdrawn && {
                      label: t('dunning.letters.send', 'Send'),
                      icon: Mail,
                      // Keeps the letter itself, not its id, so the dialog goes on with the object
                      // that was chosen here.
                      onSelect: () => setSent(letter),
                    },
                  isWritten(letter) &&
                    !letter.withdrawn &&
                    !hasLeft(letter) && {
                      label: t('mails.byHand.mark', 'Mark as sent'),
                      icon: Check,
                      // Offered only while the letter has not left. The call is not awaited, and a
                      // failure goes to the log without telling the user.
                      onSelect: () => noteSent(letter),
                    },
                  letter === last && {
                    label: t('dunning.withdraw.action', 'Withdraw'),
                    icon: Undo2,
                    danger: true,
                    // A flag is enough here, since the dialog takes its letter from `last`, the
                    // only row that offers this.
                    onSelect: () => setIsWithdrawing(true),
                  },
                ]}
              />
            </li>
          ))}
        </ul>
      )}
      <OpenFees invoiceId={invoice.id} />
      {mayWrite && (
        <Button icon={BellRing} onClick={() => setIsWriting(true)}>
          {t('dunning.letters.next', 'Write {stage}', { stage: names[next] ?? '' })}
        </Button>
      )}
      {isWriting && (
        <LetterDialog invoice={invoice} open={open} stage={next} onClose={() => setIsWriting(false)} />
      )}
      {sent && <SendLetterDialog invoice={invoice} open={open} letter={sent} onClose={() => setSent(null)} />}
      {isWithdrawing && last && (
        <WithdrawDialog invoice={invoice} letter={last} onClose={() => setIsWithdrawing(false)} />
      )}
    </section>
  )
}
