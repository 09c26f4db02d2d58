/*
 * Names the kinds of files the receipt pages accept, and puts each reason for a refusal into
 * words.
 */
import type { ReceiptFailure } from '@/core/expenses'
import { useTranslation } from '@/i18n'
import { useFileFailure } from '@/shared/hooks/storage/useFileFailure'

export const acceptedReceipts = 'image/*,.heic,.heif,.pdf,.xml,.xsig'

/** Why a file didn't become a receipt. */
export function useFailureText() {
  const { t } = useTranslation()
  const explain = useFileFailure()
  // All four texts are made on each call and one is picked, so a new kind of ReceiptFailure needs
  // its entry here.
  return (name: string, failure: ReceiptFailure): string =>
    ({
      type: t('expenses.capture.type', '{name} is no photo, PDF or e-invoice.', { name }),
      empty: t('expenses.capture.emptyFile', '{name} is empty.', { name }),
      tooLarge: t('expenses.capture.tooLarge', '{name} is larger than 25 MB. Choose a smaller file.', {
        name,
      }),
      notKept: explain(
        t('expenses.capture.notKept', '{name} was not kept. Free some space on this device, and try again.', {
          name,
        }),
      ),
    })[failure]
}
