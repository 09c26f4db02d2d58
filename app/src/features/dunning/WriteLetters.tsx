/*
 * Writes the next letters for a selection of invoices after one confirmation. The selection is
 * narrowed to those that can be written without a further question, and the dialog says what
 * happens to them and how many are left out. The letters are then written one after the other and
 * either sent by mail or gathered in one archive. A toast sums up the result, and onDone is called
 * last.
 */
import { BellRing } from 'lucide-react'
import { useState } from 'react'
import {
  financialsOf,
  needsBaseRate,
  readLetterPdf,
  sendLetter,
  unaskedCustomerOf,
  writeLetter,
} from '@/core/dunning'
import { useMailWay } from '@/core/mail'
import { newRateSince } from '@/data/dunning'
import { useTranslation } from '@/i18n'
import { Button, ConfirmDialog } from '@/shared/components'
import { useToday } from '@/shared/hooks/ui/useToday'
import { reportWarn } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'
import { formatDate } from '@/shared/utils/dates'
import { createArchive } from '@/shared/utils/io/createArchive'
import { saveFile } from '@/shared/utils/io/saveFile'
import type { DunningEntry } from './dunningColumns'

/** Without an address nobody gets it, and without a base rate there is no interest. Fees follow from who the customer is. */
function canBeWritten({ isDue, nextStageIndex, invoice }: DunningEntry): boolean {
  // The first letter, stage 0, needs no base rate; later ones do if needsBaseRate says so. With
  // stage 1 and a rate of null the invoice is held back, while a rate of 0 or below counts as
  // known.
  const hasRate =
    nextStageIndex === 0 || !needsBaseRate(invoice) || financialsOf(invoice).basiszinssatzCurrent !== null
  // Rows of the "all" view can be selected too, so being due is checked again here.
  return isDue && !!invoice.customerSnapshot?.email && hasRate && !unaskedCustomerOf(invoice)
}

interface WriteLettersProps {
  selected: readonly DunningEntry[]
  onDone: () => void
}

/**
 * Writes the next letter for each selected invoice and sends it; where nothing may leave, it saves them together. One
 * that fails stops no other.
 */
export function WriteLetters({ selected, onDone }: WriteLettersProps) {
  const { t, tPlural } = useTranslation()
  // Decides everything after the writing: mail through the server, or a file to save. The texts of
  // the dialog follow it as well.
  const isSent = useMailWay() === 'server'
  const [isAsking, setIsAsking] = useState(false)
  const [isBusy, setIsBusy] = useState(false)
  const ready = selected.filter(canBeWritten)
  // Counted from the whole selection, because the ready ones no longer contain them.
  const unasked = selected.filter(({ isDue, invoice }) => isDue && !!unaskedCustomerOf(invoice)).length
  const leftOut =
    unasked > 0 &&
    tPlural('dunning.bulk.unasked', unasked, {
      one: 'One is left out: write that letter by itself, and say whether it goes to a private person.',
      other:
        '{count} are left out: write those letters one by one, and say whether they go to private persons.',
    })
  const today = useToday()
  // One warning is enough, so only the first date is taken. Stage 0, a missing stage and a rate
  // without a newer date all end in an empty list, which flatMap drops.
  const newRate = ready.flatMap(
    ({ invoice, nextStageIndex }) =>
      (nextStageIndex && needsBaseRate(invoice) && newRateSince(financialsOf(invoice), today)) || [],
  )[0]
  const write = async () => {
    setIsBusy(true)
    const archive = createArchive()
    let issued = 0
    let failed = 0
    // One at a time, each with its own try, so an error is counted and reported and the loop goes
    // on with the next invoice.
    for (const { id, invoice, nextStageIndex } of ready) {
      try {
        const letter = await writeLetter(id, { stage: nextStageIndex ?? 0 })
        // Without a letter there is nothing to send; the invoice counts as skipped, not as failed.
        if (!letter) continue
        // Counted before the sending: from here on the letter is written, even if its mail fails.
        issued++
        if (isSent) {
          await sendLetter(invoice, letter)
          continue
        }
        // Reached only where no mail is sent. Files are added one by one and zipped after the
        // loop.
        const file = await readLetterPdf(invoice, letter)
        if (file) await archive.addFile(file.name, file)
      } catch (error) {
        failed++
        reportWarn({ message: 'A letter was not written or sent', error, source: 'WriteLetters' })
      }
    }
    setIsBusy(false)
    setIsAsking(false)
    // Of 5 selected invoices with 3 letters written, 2 are skipped; those that were never ready
    // are among them.
    const facts = { issued, failed, skipped: selected.length - issued }
    showToast({
      type: failed ? 'warning' : 'success',
      message: t('dunning.bulk.done', '{issued} written, {skipped} skipped, {failed} failed', facts),
    })
    // Without a written letter there is no archive to save, and letters that were sent need none.
    if (issued && !isSent)
      await saveFile(await archive.finish(), `${t('dunning.letters.title', 'Reminders')}.zip`)
    onDone()
  }
  return (
    <>
      <Button
        icon={BellRing}
        disabledReason={
          ready.length
            ? undefined
            : leftOut ||
              t('dunning.bulk.none', 'None of them has a letter due, an email address and a base rate.')
        }
        onClick={() => setIsAsking(true)}
      >
        {t('dunning.bulk.write', 'Write letters')}
      </Button>
      <ConfirmDialog
        isOpen={isAsking}
        isBinding
        busy={isBusy}
        title={tPlural('dunning.bulk.title', ready.length, {
          one: 'Write {count} letter',
          other: 'Write {count} letters',
        })}
        message={[
          isSent
            ? t('dunning.bulk.sends', 'Each goes to its customer by mail, with the usual fees and interest.')
            : t('dunning.bulk.saves', 'They are saved in one file, with the usual fees and interest.'),
          newRate &&
            t('dunning.settings.oldRate', 'The base rate may have changed on {date}. Look it up.', {
              date: formatDate(newRate),
            }),
          leftOut,
        ]
          .filter(Boolean)
          .join(' ')}
        confirmText={
          isSent ? t('dunning.bulk.send', 'Write and send') : t('dunning.letter.write', 'Write letter')
        }
        onConfirm={() => void write()}
        onCancel={() => setIsAsking(false)}
      />
    </>
  )
}
