import type { Paper } from '@/core/invoices'
import { useTranslation } from '@/i18n'
import { Status } from '..'

/** Says which paper has something already; without one it came on top of what a quote has sold. */
export function BilledMark({ paper }: { paper?: Paper | undefined }) {
  const { t } = useTranslation()
  if (!paper) {
    return (
      <Status level="ring" isQuiet>
        {t('invoices.sources.beyond', 'Beyond the quote')}
      </Status>
    )
  }
  if (paper.kind === 'order') {
    return (
      <Status level="half" isQuiet>
        {t('invoices.sources.ordered', 'On the quote')}
      </Status>
    )
  }
  const number = paper.kind === 'invoice' ? paper.invoice.invoiceNumber : paper.rental.invoice_number
  return (
    <Status level="full" isQuiet compact={false}>
      {t('invoices.sources.billed', 'On {number}', {
        number: number || t('invoices.sources.aDraft', 'a draft'),
      })}
    </Status>
  )
}
