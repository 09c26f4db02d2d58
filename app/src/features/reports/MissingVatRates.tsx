import type { Expense } from '@/data/records/expenses'
import { useTranslation } from '@/i18n'
import { ButtonLink, Notice } from '@/shared/components'
import './ReportFrame.css'

const mostNamed = 5

/** Above a VAT return: expenses that give it no input VAT, since nobody has said how much they have. */
export function MissingVatRates({ expenses }: { expenses: readonly Expense[] }) {
  const { t, tPlural, locale } = useTranslation()
  const [first] = expenses
  if (!first) return null
  const names = expenses
    .slice(0, mostNamed)
    .map(({ vendor, description, receiptNumber, id }) => vendor || description || receiptNumber || id)
  if (expenses.length > mostNamed) names.push(`+${expenses.length - mostNamed}`)
  return (
    <Notice
      tone="warning"
      className="reports-notice"
      title={tPlural('reports.vat.untaxed', expenses.length, {
        one: '{count} expense has no VAT rate',
        other: '{count} expenses have no VAT rate',
      })}
      actions={
        <ButtonLink size="sm" to={`/accounting/expenses/${first.id}`}>
          {t('reports.vat.openUntaxed', 'Open expense')}
        </ButtonLink>
      }
    >
      {t(
        'reports.vat.untaxedText',
        'Their input VAT is missing here: {names}. Go back to the draft to choose it.',
        { names: new Intl.ListFormat(locale, { type: 'unit' }).format(names) },
      )}
    </Notice>
  )
}
