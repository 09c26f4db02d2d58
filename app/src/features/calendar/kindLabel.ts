import { type EntryKind, isScheduleType, typeLabel } from '@/data/calendar'
import type { Translate } from '@/i18n'

export function kindLabel(kind: EntryKind, t: Translate): string {
  if (isScheduleType(kind)) return typeLabel(kind)
  return kind === 'event' ? t('calendar.filter.own', 'Own events') : t('calendar.gear', 'Gear')
}
