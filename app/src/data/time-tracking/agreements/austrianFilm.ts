import type { BuiltInAgreement } from '../agreementRegistry'

export const agreement: BuiltInAgreement = {
  id: 'kv-filmberufe-2025',
  name: 'KV Filmberufe 2025',
  country: 'AT',
  standardDailyHours: 8,
  standardWeeklyHours: 40,
  maxDailyHours: 12,
  maxOvertimePerYear: 200,
  weekRateCovers: 60,
  overtimeTiers: {
    daily: [
      { afterHours: 8, upToHours: 10, surchargePercent: 50 },
      { afterHours: 10, upToHours: null, surchargePercent: 100 },
    ],
  },
  nightSurchargePercent: 50,
  nightOvertimeTiers: [{ afterHours: 0, upToHours: null, surchargePercent: 100 }],
  saturdaySurchargePercent: 0,
  sundaySurchargePercent: 100,
  sixthDaySurchargePercent: 50,
  holidaySurchargePercent: 100,
  hasCompensatoryRest: true,
  assumed: ['saturdaySurchargePercent', 'sixthDaySurchargePercent'],
}
