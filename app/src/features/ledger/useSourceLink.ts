/*
 * Maps the source of a journal entry to a page of the app and a label for the link. An invoice is
 * looked for first, whatever the type; then the type decides, and null means that there is nothing
 * to open.
 */
import { useIfLoaded } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import type { JournalEntry } from '@/data/records/journalEntries'
import { useTranslation } from '@/i18n'
import { invoiceIdOf } from './entries'

/** Where an entry comes from. Depreciation that nobody has posted has no expense yet: its asset explains it. */
export function useSourceLink(entry: JournalEntry): { to: string; label: string } | null {
  const { type, refId } = entry.source
  const { t } = useTranslation()
  const costs = useIfLoaded(expenses)
  const id = encodeURIComponent(refId ?? '')
  // Stands after the hooks, which have to run in the same order on each render. An entry without a
  // reference has no link.
  if (!id) return null
  const invoiceId = invoiceIdOf(entry)
  if (invoiceId) {
    return {
      to: `/accounting/invoices/${encodeURIComponent(invoiceId)}`,
      label: t('ledger.source.invoice', 'Open invoice'),
    }
  }
  if (type === 'payment') {
    // The reference of a payment has its kind before the colon: "cash:k1" leads to entry k1 in the
    // cash book, and another kind to the expense with the id after the colon.
    const [kind, document = ''] = (refId ?? '').split(':')
    const own = encodeURIComponent(document)
    return kind === 'cash'
      ? { to: `/accounting/kassenbuch?focus=cash:${own}`, label: t('ledger.source.cash', 'Open cash entry') }
      : { to: `/accounting/expenses/${own}`, label: t('ledger.source.expense', 'Open receipt') }
  }
  if (type === 'expense') {
    // While the expenses are not there yet, costs?.some gives undefined, so the link leads to the
    // assets until a match is found.
    return costs?.some((expense) => expense.id === refId)
      ? { to: `/accounting/expenses/${id}`, label: t('ledger.source.expense', 'Open receipt') }
      : { to: '/accounting/assets', label: t('ledger.source.assets', 'Open assets') }
  }
  if (type === 'asset')
    return { to: `/accounting/assets?focus=asset:${id}`, label: t('ledger.source.asset', 'Open asset') }
  return type === 'storno'
    ? {
        to: `/accounting/annual-statement?view=journal&focus=entry:${id}`,
        label: t('ledger.source.entry', 'Open reversed entry'),
      }
    : null
}
