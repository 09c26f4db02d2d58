/*
 * Switches a receipt between the cut-out sheet and the whole photo. An effect looks for the whole
 * photo and compares it with the present attachment; until one is found there is no button. The
 * effect runs again when the hash of the attachment changes, which brings icon and label up to
 * date after a switch.
 */
import { Crop, Maximize } from 'lucide-react'
import { useEffect, useState } from 'react'
import { isWholePhoto, readWholePhoto, switchReceiptCut } from '@/core/expenses'
import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { IconButton } from '@/shared/components'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'

/** Brings back the whole photo where the sheet was cut out of it wrongly. */
export function CutButton({ expense }: { expense: Expense }) {
  const { t } = useTranslation()
  const [photo, setPhoto] = useState<{ whole: Blob; isShown: boolean } | null>(null)
  const [isBusy, setIsBusy] = useState(false)
  const { id, attachmentSha256 } = expense
  useEffect(() => {
    // Each run of the effect has its own flag. Without it a slow answer for an earlier expense or
    // attachment could replace the newer one.
    let isGone = false
    const find = async () => {
      const whole = await readWholePhoto(id)
      const found = whole && { whole, isShown: await isWholePhoto({ id, attachmentSha256 }, whole) }
      if (!isGone) setPhoto(found)
    }
    void find()
    return () => {
      isGone = true
    }
  }, [id, attachmentSha256])
  if (!photo) return null
  const change = () => {
    // Blocks the button until the switch has ended, well or badly, so that two switches do not
    // overlap and a failed one can be tried again.
    setIsBusy(true)
    switchReceiptCut(expense, photo.whole)
      .catch((error: unknown) => {
        reportError({ message: 'The photo was not changed', error, source: 'CutButton' })
        showToast({
          type: 'error',
          message: t('expenses.receipt.notCut', 'The photo was not changed. Try again.'),
        })
      })
      .finally(() => setIsBusy(false))
  }
  return (
    <IconButton
      icon={photo.isShown ? Crop : Maximize}
      label={
        photo.isShown
          ? t('expenses.receipt.cut', 'Only the receipt')
          : t('expenses.receipt.wholePhoto', 'Whole photo')
      }
      disabled={isBusy}
      onClick={change}
    />
  )
}
