import type { CalendarEntry } from '@/data/calendar'
import type { TranslatePlural } from '@/i18n'

/** "3 items" for a sub-rental that has some, else "". */
export const itemsOf = (entry: CalendarEntry, tPlural: TranslatePlural): string =>
  entry.source === 'gear' && entry.itemCount
    ? tPlural('dashboard.items', entry.itemCount, { one: '{count} item', other: '{count} items' })
    : ''
