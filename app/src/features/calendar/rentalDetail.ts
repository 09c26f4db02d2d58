import type { CalendarEntry } from '@/data/calendar'
import type { TranslatePlural } from '@/i18n'

/** How many items a sub-rental has, or to which one a single item belongs; "" for all else. */
export function rentalDetail(entry: CalendarEntry, tPlural: TranslatePlural): string {
  if (entry.source !== 'gear' || entry.type !== 'subrental') return ''
  const { itemCount, notes = '' } = entry
  return itemCount
    ? tPlural('dashboard.items', itemCount, { one: '{count} item', other: '{count} items' })
    : notes
}
