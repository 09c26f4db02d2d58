/*
 * Gives each kind of calendar event its fallback colour and its word in the user's language. The
 * colours are a fixed table, while the words are looked up at each call, and a kind without a word
 * is returned as it came.
 */
import type { GearEventType, ScheduleType } from '@common/calendar/eventTypes'
import { translate } from '@/i18n'

/** "R G B", or a token that holds it: what a bar has where no project's colour applies. */
export const typeColors: Readonly<Record<ScheduleType | GearEventType | 'subrental', string>> = {
  prep: 'var(--v2-provider-4)',
  shooting: 'var(--v2-provider-2)',
  return: 'var(--v2-provider-5)',
  travel: 'var(--v2-provider-6)',
  rental_out: 'var(--v2-border-strong)',
  rental_in: 'var(--v2-border-strong)',
  maintenance: 'var(--v2-border-strong)',
  purchase: 'var(--v2-border-strong)',
  repair: 'var(--v2-border-strong)',
  project_use: 'var(--v2-border-strong)',
  subrental: 'var(--v2-border-strong)',
}

/** The word for a kind of event; other kinds name themselves. */
export function typeLabel(type: string): string {
  // Functions, so that only the word asked for is translated, and at the time of the call.
  const labels: Readonly<Record<string, () => string>> = {
    prep: () => translate('calendar.types.prep', 'Prep'),
    shooting: () => translate('calendar.types.shooting', 'Shooting'),
    return: () => translate('calendar.types.return', 'Return'),
    travel: () => translate('calendar.types.travel', 'Travel'),
    rental_out: () => translate('calendar.types.rentalOut', 'Out'),
    rental_in: () => translate('calendar.types.rentalIn', 'Back'),
    maintenance: () => translate('calendar.types.maintenance', 'Maintenance'),
    purchase: () => translate('calendar.types.purchase', 'Purchase'),
    repair: () => translate('calendar.types.repair', 'Repair'),
    project_use: () => translate('calendar.types.projectUse', 'In use'),
    subrental: () => translate('calendar.types.subrental', 'Sub-rental'),
    pickup: () => translate('pickups.pickup', 'Pickup'),
    bring_back: () => translate('pickups.return', 'Return'),
    gear: () => translate('calendar.gear', 'Gear'),
  }
  // `hasOwn` keeps inherited names out: for the type "toString", a plain lookup would find the
  // method of every object and return "[object Object]" instead of the type.
  return Object.hasOwn(labels, type) ? (labels[type]?.() ?? type) : type
}
