import type { QuoteCrewLine } from '@/data/records/customerQuotes'
import type { HourTerms } from '@/data/time-tracking'

/** What the terms of a quote say of somebody's hours. */
export function crewTerms({ baseHours, surchargeModel }: QuoteCrewLine): HourTerms {
  const { kind, overtimePercent, nightPercent, sundayPercent, holidayPercent } = surchargeModel ?? {}
  return {
    // They say ten hours where nobody has named any.
    hours: baseHours ?? 10,
    percents: {
      dailyTier: overtimePercent,
      night: nightPercent,
      // An agreement may have another surcharge for overtime at night.
      nightOvertime: kind === 'agreement' ? undefined : nightPercent,
      sunday: sundayPercent,
      holiday: holidayPercent,
    },
  }
}
