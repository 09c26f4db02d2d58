import type { BuiltInAgreement } from '../agreementRegistry'

export const agreement: BuiltInAgreement = {
  id: 'fr-audiovisual-2025',
  name: 'Production audiovisuelle 2025',
  country: 'FR',
  standardDailyHours: 7,
  standardWeeklyHours: 35,
  overtimeTiers: {
    weekly: [
      { afterHours: 35, upToHours: 39, surchargePercent: 10 },
      { afterHours: 39, upToHours: 43, surchargePercent: 25 },
      { afterHours: 43, upToHours: 47, surchargePercent: 50 },
      { afterHours: 47, upToHours: null, surchargePercent: 100 },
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
