/*
 * Translates surcharges between agreements, quotes and timesheets. One function reduces an
 * agreement to the few percentages that a quote can state, the other turns the terms of a crew
 * line into the settings by which a timesheet pays. The second either refers to an agreement by
 * its id or writes the percentages out as a custom configuration.
 */
import type { Agreement } from '@/data/records/customAgreements'
import type { QuoteCrewLine } from '@/data/records/customerQuotes'
import type { TimesheetProject } from '@/data/records/timesheetProjects'

/** What the terms of a quote can say of an agreement. Overtime that costs more with each hour has no single figure. */
export function surchargesOfAgreement(
  agreement: Agreement | undefined,
): Omit<NonNullable<QuoteCrewLine['surchargeModel']>, 'kind' | 'agreementId'> {
  const { overtimeTiers, nightSurchargePercent, sundaySurchargePercent, holidaySurchargePercent } =
    agreement ?? {}
  // A single daily tier of 25 percent gives 25, while tiers of 25 and 50 give undefined. Without
  // an agreement all figures are undefined.
  const [first, ...further] = overtimeTiers?.daily ?? []
  return {
    overtimePercent: further.length ? undefined : first?.surchargePercent,
    nightPercent: nightSurchargePercent,
    sundayPercent: sundaySurchargePercent,
    holidayPercent: holidaySurchargePercent,
  }
}

/**
 * Missing or unreadable percentages become 0, which also switches their condition off below.
 */
const percentIn = (value: unknown): number => Number(value) || 0

/** How a timesheet pays the hours of somebody as the quote prices them. */
export function surchargeModelToAgreementConfig({
  baseHours,
  surchargeModel,
}: Pick<QuoteCrewLine, 'baseHours' | 'surchargeModel'>) {
  const { kind, agreementId, ...percents } = surchargeModel ?? {}
  // With an agreement every condition is on, as the agreement itself holds the rates. Without an
  // id the percentages below are used.
  if (kind === 'agreement' && agreementId) {
    return {
      agreementId,
      conditions: {
        autoSurcharges: true,
        overtimeSurcharge: true,
        nightSurcharge: true,
        saturdaySurcharge: true,
        sundaySurcharge: true,
        holidaySurcharge: true,
      },
    } satisfies Partial<TimesheetProject>
  }
  // Hours that are missing, zero or negative become 10. Overtime starts right after them: with 8
  // hours, the one open-ended tier begins after hour 8.
  const hours = Number(baseHours) > 0 ? Number(baseHours) : 10
  const overtime = percentIn(percents.overtimePercent)
  const night = percentIn(percents.nightPercent)
  const sunday = percentIn(percents.sundayPercent)
  const holiday = percentIn(percents.holidayPercent)
  return {
    agreementId: '__none__',
    customAgreementConfig: {
      standardDailyHours: hours,
      overtimeTiersDaily: [{ afterHours: hours, upToHours: null, surchargePercent: overtime }],
      nightSurchargePercent: night,
      saturdaySurchargePercent: 0,
      sundaySurchargePercent: sunday,
      holidaySurchargePercent: holiday,
    },
    conditions: {
      autoSurcharges: true,
      overtimeSurcharge: overtime > 0,
      nightSurcharge: night > 0,
      saturdaySurcharge: false,
      sundaySurcharge: sunday > 0,
      holidaySurcharge: holiday > 0,
    },
  } satisfies Partial<TimesheetProject>
}
