import type { Invoice } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'

/** What kind of invoice it is. */
export function useInvoiceKind() {
  const { t } = useTranslation()
  return ({ isStorno, isCreditNote, isAbschlag, chainId }: Invoice): string => {
    if (isStorno) return t('invoices.status.storno', 'Storno')
    if (isCreditNote) return t('invoices.kind.creditNote', 'Credit note')
    if (isAbschlag) return t('invoices.kind.downPayment', 'Down payment')
    return chainId ? t('invoices.kind.closing', 'Final invoice') : t('invoices.invoice', 'Invoice')
  }
}
