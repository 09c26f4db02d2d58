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
