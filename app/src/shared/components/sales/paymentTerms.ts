/*
 * Looks up the words for a preset of payment terms. A preset that isn't in the table comes back as
 * it is, so `net45` reads "net45".
 */
import { useTranslation } from '@/i18n'

/** What payment terms are called. */
export function usePaymentTermsName() {
  const { t } = useTranslation()
  const inDays = (days: number) => t('invoices.terms.inDays', '{days} days', { days })
  const names: Readonly<Record<string, string>> = {
    due_on_receipt: t('invoices.terms.atOnce', 'At once'),
    net7: inDays(7),
    net14: inDays(14),
    net30: inDays(30),
    net60: inDays(60),
    custom: t('invoices.terms.custom', 'Another day'),
  }
  return (preset: string): string => names[preset] ?? preset
}
