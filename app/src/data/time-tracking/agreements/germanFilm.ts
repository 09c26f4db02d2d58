import type { BuiltInAgreement } from '../agreementRegistry'

export const agreement: BuiltInAgreement = {
  id: 'tv-ffs-2025',
  name: 'TV FFS 2025',
  country: 'DE',
  standardDailyHours: 10,
  standardWeeklyHours: 50,
  maxDailyHours: 12,
  overtimeTiers: {
    daily: [
      { afterHours: 10, upToHours: 11, surchargePercent: 25 },
      { afterHours: 11, upToHours: 12, surchargePercent: 50 },
      // Without this tier the 13th hour, which the law forbids, would cost less than the 12th.
      { afterHours: 12, upToHours: null, surchargePercent: 100 },
    ],
    weekly: [
      { afterHours: 50, upToHours: 55, surchargePercent: 25 },
      { afterHours: 55, upToHours: null, surchargePercent: 50 },
    ],
  },
  nightSurchargePercent: 25,
  saturdaySurchargePercent: 0,
  sundaySurchargePercent: 50,
  sixthDaySurchargePercent: 50,
  holidaySurchargePercent: 100,
  breakRules: { minBreakMinutes: 45, afterHours: 6 },
  shootDaysPerAzvDay: 20,
  assumed: [
    'saturdaySurchargePercent',
    'sundaySurchargePercent',
    'sixthDaySurchargePercent',
    'holidaySurchargePercent',
  ],
}
