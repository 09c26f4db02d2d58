import { NumberRefusal } from '@/data/invoices/services/numberRegister'
import { useTranslation } from '@/i18n'

/** Why the register gave no number, or an invoice can't be taken back, as one sentence with what to do. */
export function useRefusalText() {
  const { t } = useTranslation()
  const texts: Readonly<Record<string, string>> = {
    OFFLINE: t(
      'invoices.refusal.offline',
      'Canceling needs a network and your account: the Storno gets its number from the server.',
    ),
    status: t('invoices.refusal.status', 'This invoice can no longer be canceled.'),
    cancelled: t('invoices.refusal.cancelled', 'Another device has canceled it already.'),
    notCancellable: t('invoices.refusal.status', 'This invoice can no longer be canceled.'),
    credited: t(
      'invoices.refusal.credited',
      'A part of it was credited. Canceling would take that back twice: credit the rest instead.',
    ),
    deducted: t(
      'invoices.refusal.deducted',
      'A final invoice has taken this down payment into account. Cancel that one first.',
    ),
    openElsewhere: t(
      'invoices.refusal.openElsewhere',
      'The invoice is open on another device. Close it there, or take it over here.',
    ),
    wrongClock: t('invoices.refusal.wrongClock', 'The date of this device is wrong. Set its clock.'),
    unknown: t(
      'invoices.refusal.unknown',
      'The server does not know this invoice yet. Try again in a moment.',
    ),
    otherContents: t(
      'invoices.refusal.otherContents',
      'Another device has finalized this invoice with other contents. Those will arrive here.',
    ),
  }
  return (refusal: unknown): string => {
    const code =
      refusal instanceof NumberRefusal
        ? refusal.reason
        : ((refusal as { code?: string } | null)?.code ?? String(refusal))
    return (
      (Object.hasOwn(texts, code) && texts[code]) ||
      t('invoices.refusal.failed', 'The server could not be reached. Nothing has changed. Try again.')
    )
  }
}
