/*
 * Turns the availability of a character into the colour, short label and longer explanation of its
 * chip. All three go by the same status, and the texts take their numbers from the availability
 * passed in, so nothing is counted here.
 */
import type { CastAvailability, CastStatus } from '@/data/preproduction/cast'
import { type Translate, translatePlural } from '@/i18n'
import type { Tone } from '@/shared/components'
import { formatDate } from '@/shared/utils/dates'

/**
 * Undefined leaves the chip without a tone; only a conflict with shooting days gets one.
 */
export const statusTone: Record<CastStatus, Tone | undefined> = {
  AVAILABLE: undefined,
  PARTIAL: 'warning',
  UNAVAILABLE: 'error',
  UNKNOWN: undefined,
}

export function availabilityLabel({ status, freeCount, totalDays }: CastAvailability, t: Translate): string {
  switch (status) {
    case 'AVAILABLE':
      return t('cast.available', 'Available')
    case 'UNAVAILABLE':
      return t('cast.unavailable', 'Unavailable')
    case 'PARTIAL':
      // With 3 free days out of 5 this reads "Free 3/5 days".
      return t('cast.partial', 'Free {free}/{total} days', { free: freeCount, total: totalDays })
    case 'UNKNOWN':
      return t('cast.noDates', 'No shoot dates')
  }
}

/** What the chip says when somebody looks closer: on how many days, and why. */
export function availabilityTooltip(availability: CastAvailability, t: Translate): string {
  const { status, blockedCount, totalDays: total, ranges } = availability
  if (status === 'UNKNOWN')
    return t('cast.addPeriods', 'Add shooting periods in the Calendar tab to check cast availability.')
  if (status === 'AVAILABLE') {
    return translatePlural('cast.freeOnAll', total, {
      one: 'Free on the shoot day.',
      other: 'Free on all {count} shoot days.',
    })
  }
  // Only blocked and partly free characters get this far, so whatever is not unavailable is
  // partial.
  const summary =
    status === 'UNAVAILABLE'
      ? translatePlural('cast.blockedOnAll', total, {
          one: 'Blocked on the shoot day.',
          other: 'Blocked on all {count} shoot days.',
        })
      : t('cast.blockedOn', 'Blocked on {blocked} of {total} shoot days.', { blocked: blockedCount, total })
  // The summary comes first, then one line per range, with the reason in brackets if there is one.
  return [
    summary,
    ...ranges.map(
      ({ from, to, reason }) => `${formatDate(from)} → ${formatDate(to)}${reason ? ` (${reason})` : ''}`,
    ),
  ].join('\n')
}
