import { useIfLoaded } from '@/core/records'
import { expenses } from '@/data/records/expenses'
import type { JournalEntry } from '@/data/records/journalEntries'
import { useTranslation } from '@/i18n'

/** Where an entry comes from. Depreciation that nobody has posted has no expense yet: its asset explains it. */
export function useSourceLink({
  source: { type, refId },
}: JournalEntry): { to: string; label: string } | null {
  const { t } = useTranslation()
  const costs = useIfLoaded(expenses)
  const id = encodeURIComponent(refId ?? '')
  if (!id) return null
  if (type === 'payment') {
    // "invoice:<id>:<day>", as the postings name it.
    const [kind, document = ''] = (refId ?? '').split(':')
    const own = encodeURIComponent(document)
    if (kind === 'invoice')
      return { to: `/accounting/invoices/${own}`, label: t('ledger.source.invoice', 'Open invoice') }
    return kind === 'cash'
      ? { to: `/accounting/kassenbuch?focus=cash:${own}`, label: t('ledger.source.cash', 'Open cash entry') }
      : { to: `/accounting/expenses/${own}`, label: t('ledger.source.expense', 'Open receipt') }
  }
  if (type === 'invoice')
    return { to: `/accounting/invoices/${id}`, label: t('ledger.source.invoice', 'Open invoice') }
  if (type === 'expense') {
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
