import type { MatchCandidate } from '@/data/banking'
import { useTranslation } from '@/i18n'
import { ButtonLink, Notice } from '@/shared/components'

/** Why a payment in euros can't be linked to an invoice in another currency yet, and the way to mend that. */
export function AskForRate({ candidate: { id, invoiceId = id, number } }: { candidate: MatchCandidate }) {
  const { t } = useTranslation()
  return (
    <Notice
      tone="warning"
      actions={
        <ButtonLink size="sm" to={`/accounting/invoices/${encodeURIComponent(invoiceId)}`}>
          {t('invoices.rate.give', 'Enter the rate')}
        </ButtonLink>
      }
    >
      {t('invoices.rate.ofWhich', 'The exchange rate is missing: {numbers}', { numbers: number })}
    </Notice>
  )
}
