import { useRecord } from '@/core/records'
import { isStanding } from '@/data/quotes'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'
import { ButtonLink, Notice } from '@/shared/components'

/** Says why an invoice is a draft again: another device has billed the same meanwhile. */
export function TwiceNotice({ id }: { id: string }) {
  const { t } = useTranslation()
  const other = useRecord(invoices, id)
  if (!isStanding(other)) return null
  const number = other.invoiceNumber || t('invoices.sources.aDraft', 'a draft')
  return (
    <Notice
      tone="warning"
      title={t('invoices.twice.title', '{number} bills this already', { number })}
      actions={
        <ButtonLink size="sm" to={`/accounting/invoices/${id}`}>
          {t('invoices.twice.open', 'Open {number}', { number })}
        </ButtonLink>
      }
    >
      {t('invoices.twice.text', 'It was finalized on another device, so this one is a draft again.')}
    </Notice>
  )
}
