import type { BuiltInAgreement } from '../agreementRegistry'
import { defaultSurcharges, standardTiers } from '../rateRules'

export const agreement: BuiltInAgreement = {
  id: 'ccnl-cineaudiovisivo-2025',
  name: 'CCNL Cineaudiovisivo 2025',
  country: 'IT',
  standardDailyHours: 8,
  standardWeeklyHours: 40,
  maxOvertimePerYear: 200,
  overtimeTiers: { daily: standardTiers(8, defaultSurcharges) },
  nightSurchargePercent: 25,
  nightOvertimeTiers: [
    { afterHours: 0, upToHours: 2, surchargePercent: 50 },
    { afterHours: 2, upToHours: null, surchargePercent: 85 },
  ],
  saturdaySurchargePercent: 0,
  sundaySurchargePercent: 50,
  sixthDaySurchargePercent: 50,
  holidaySurchargePercent: 100,
  holidayOvertimePercent: 70,
  holidayNightOvertimePercent: 100,
  levels: ['1', '2', '3', '4', '5', '6', '7', '7 Super'],
  // Filled from the agreement itself, each row with its page: a level decides what somebody is owed.
  rolesByLevel: [],
  assumed: [
    'overtimeTiers',
    'nightSurchargePercent',
    'saturdaySurchargePercent',
    'sundaySurchargePercent',
    'sixthDaySurchargePercent',
  ],
}
