/*
 * Lists the edits recorded in an entry's statusEvents, each with its time and one line per changed
 * field from the old value to the new. Raw values are turned into the same words and formats that
 * the dialogs use, and the section is left out when there are no edits.
 */
import { useExpenseCategories } from '@/core/expenses'
import { getCategoryName } from '@/data/billing'
import type { CashEntryChange } from '@/data/cashbook'
import type { CashBookEntry, CashEntryType } from '@/data/records/cashBookEntries'
import { useTranslation } from '@/i18n'
import { Facts } from '@/shared/components/Facts'
import { formatDate, formatDateTime } from '@/shared/utils/dates'
import { formatPercent } from '@/shared/utils/quantity'
import { formatSum } from '@/shared/utils/readAmount'
import { cashTypeName } from './cashWords'

/** What was changed in an entry before its lock, the latest first. */
export function EntryTrail({ entry: { statusEvents = [] } }: { entry: CashBookEntry }) {
  const { t, locale } = useTranslation()
  const categories = useExpenseCategories()
  // Events without changes, or with an empty list of them, are no edits and are passed over.
  const edits = statusEvents.filter(({ changes }) => changes?.length)
  // Has to stay below the hooks: React needs them called in the same order on every render, also
  // when nothing is shown.
  if (!edits.length) return null
  // Typed by every field that a change can name, so a new one does not compile until it has a
  // label here.
  const labels: Readonly<Record<CashEntryChange['field'], string>> = {
    entryDate: t('kassenbuch.field.date', 'Date'),
    type: t('kassenbuch.field.type', 'Kind'),
    direction: t('kassenbuch.field.direction', 'Direction'),
    amountGross: t('kassenbuch.field.amount', 'Amount'),
    vatRate: t('kassenbuch.field.vat', 'VAT'),
    description: t('kassenbuch.field.description', 'What for'),
    counterparty: t('kassenbuch.field.counterparty', 'Name'),
    categoryId: t('expenses.field.category', 'Category'),
  }
  // Puts a stored value into words. Only null and empty text become a dash; 0 goes on to its
  // format, so a rate that went from 0 to 19 shows both ends.
  const show = (field: CashEntryChange['field'], value: string | number | null): string => {
    if (value === null || value === '') return '–'
    if (field === 'entryDate') return formatDate(String(value))
    if (field === 'type') return cashTypeName(t, value as CashEntryType)
    if (field === 'direction') {
      return value === 'in'
        ? t('kassenbuch.form.fromBank', 'From bank to till')
        : t('kassenbuch.form.toBank', 'From till to bank')
    }
    if (field === 'amountGross') return `${formatSum(Number(value), locale)} €`
    if (field === 'vatRate') return formatPercent(Number(value))
    if (field !== 'categoryId') return String(value)
    // The change holds just the id of the category. If that category is no longer found, a dash
    // stands in for its name.
    const category = categories.find(({ id }) => id === value)
    return category ? getCategoryName(category, locale) : '–'
  }
  // The last stored event comes first. Both filter and toReversed make new arrays, so the order in
  // the entry itself is untouched.
  return (
    <section>
      <h3>{t('kassenbuch.trail', 'What was changed')}</h3>
      <Facts>
        {edits.toReversed().map(({ id, at, changes = [] }) => (
          <li key={id}>
            <span className="secondary">{formatDateTime(at)}</span>
            <span>
              {changes.map(({ field, from, to }) => (
                <span key={field} className="block">
                  {`${labels[field]}: ${show(field, from)} → ${show(field, to)}`}
                </span>
              ))}
            </span>
          </li>
        ))}
      </Facts>
    </section>
  )
}
