/*
 * Gathers the loaded invoices in scope that `lacksRate` picks, and makes of them the texts of a
 * notice and a link to the first one. While nothing is loaded the list is empty, so the answer is
 * null just as when no rate is missing.
 */
import { useMemo } from 'react'
import { useCompanyScope } from '@/core/companies'
import { useIfLoaded } from '@/core/records'
import { lacksRate } from '@/data/invoices'
import { invoices } from '@/data/records/invoices'
import { useTranslation } from '@/i18n'

const mostNamed = 5

/** Names the invoices that are in no sum in euros, since nobody has given their exchange rate; null without any. */
export function useMissingRates() {
  const { t, tPlural, locale } = useTranslation()
  const { scope } = useCompanyScope()
  const all = useIfLoaded(invoices)
  const found = useMemo(() => scope(all ?? []).filter(lacksRate), [scope, all])
  const [first] = found
  if (!first) return null
  const numbers = found.slice(0, mostNamed).map(({ id, invoiceNumber }) => invoiceNumber || id)
  // Seven found invoices give five numbers and then `+2`, while the title still counts all seven.
  if (found.length > mostNamed) numbers.push(`+${found.length - mostNamed}`)
  return {
    title: tPlural('invoices.rate.missing', found.length, {
      one: '{count} invoice in another currency is not counted',
      other: '{count} invoices in other currencies are not counted',
    }),
    detail: t('invoices.rate.ofWhich', 'The exchange rate is missing: {numbers}', {
      numbers: new Intl.ListFormat(locale, { type: 'unit' }).format(numbers),
    }),
    action: t('invoices.rate.give', 'Enter the rate'),
    to: `/accounting/invoices/${first.id}`,
  }
}
