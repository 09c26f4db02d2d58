import type { InvoiceLineItem } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'

/** Names the lines of a paper that cost nothing: a price may have been forgotten. */
export function useFreeLinesWords() {
  const { t } = useTranslation()
  return (lines: readonly Pick<InvoiceLineItem, 'description'>[]): string =>
    t('invoices.doubt.freeLines', 'This costs 0.00: {lines}', {
      lines: lines.map(({ description = '' }) => description.split('\n')[0]).join(', '),
    })
}
