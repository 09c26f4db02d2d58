import { groupBy } from '@common/groupBy'
import type { ImportWarning, WarningReason } from '@/data/accounting/import'
import { type Translate, useTranslation } from '@/i18n'
import { Fold } from '@/shared/components/Fold'

const reasonWords = (t: Translate): Readonly<Record<WarningReason, string>> => ({
  draft: t('accountingImport.warning.draft', 'Drafts stay out'),
  cancelled: t('accountingImport.warning.cancelled', 'Canceled: stays out'),
  'no-number': t('accountingImport.warning.noNumber', 'Without a number: stay out'),
  'no-date': t('accountingImport.warning.noDate', 'Without a date: stay out'),
  'no-amount': t('accountingImport.warning.noAmount', 'Without an amount: stay out'),
  'no-name': t('accountingImport.warning.noName', 'Without a name: stay out'),
  income: t('accountingImport.warning.income', 'Income: stays out'),
  'customer-unresolved': t('accountingImport.warning.customer', 'Customer isn’t among your contacts'),
  'partial-without-open-amount': t(
    'accountingImport.warning.partial',
    'Partly paid, but nobody says how much: counts as open',
  ),
  'paid-date-unknown': t(
    'accountingImport.warning.paidDate',
    'Paid on an unknown day: counts on its own date',
  ),
  'totals-differ': t('accountingImport.warning.totals', 'Net and VAT don’t add up: gross and VAT count'),
  'position-sum': t(
    'accountingImport.warning.positions',
    'Positions don’t add up to the total: the total counts',
  ),
  'mixed-rates': t('accountingImport.warning.rates', 'Several VAT rates: look at the receipt once'),
  'no-category': t('accountingImport.warning.category', 'Without a category: among other costs'),
  'no-exchange-rate': t(
    'accountingImport.warning.exchange',
    'In another currency: a draft until you give its rate',
  ),
})

const mostNames = 100

/** What is special about rows of a file, by what it is. */
export function Warnings({ warnings }: { warnings: readonly ImportWarning[] }) {
  const { t, locale } = useTranslation()
  const words = reasonWords(t)
  return [...groupBy(warnings, ({ reason }) => reason)].map(([reason, some]) => (
    <Fold key={reason} title={`${words[reason]} (${some.length.toLocaleString(locale)})`}>
      <p className="secondary">
        {some
          .slice(0, mostNames)
          .map(({ name }) => name)
          .join(', ')}
        {some.length > mostNames && ' …'}
      </p>
    </Fold>
  ))
}
