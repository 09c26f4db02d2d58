import type { BuiltInAgreement } from '../agreementRegistry'

export const agreement: BuiltInAgreement = {
  id: 'fr-cinema-2025',
  name: 'Production cinématographique 2025',
  country: 'FR',
  standardDailyHours: 7,
  standardWeeklyHours: 35,
  maxDailyHours: 12,
  overtimeTiers: {
    weekly: [
      { afterHours: 35, upToHours: 43, surchargePercent: 25 },
      { afterHours: 43, upToHours: 48, surchargePercent: 50 },
      { afterHours: 48, upToHours: null, surchargePercent: 75 },
    ],
  },
  nightSurchargePercent: 25,
  saturdaySurchargePercent: 0,
  sundaySurchargePercent: 100,
  sixthDaySurchargePercent: 50,
  holidaySurchargePercent: 100,
  hasCompensatoryRest: true,
  assumed: ['nightSurchargePercent', 'saturdaySurchargePercent', 'sixthDaySurchargePercent'],
}
