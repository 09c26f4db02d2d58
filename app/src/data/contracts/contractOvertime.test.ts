import { expect, it } from 'vitest'
import type { Contract } from '@/data/records/contracts'
import { readRateRules } from '@/data/time-tracking'
import { countsAlike, overtimeOfContract, takeContractOvertime } from '.'

const contract = (compensation: object, tariffId = '__none__') =>
  ({
    id: 'c',
    tariffId,
    formData: { producer: {}, contractor: {}, subject: {}, duration: { daySchedule: [] }, compensation },
  }) as unknown as Contract

it('takes the steps of a contract from the 11th hour on, also after a standard day of eight hours', () => {
  const overtimeSurcharges = { hour11: 30, hour12: 60, hour13Plus: 120 }
  const overtime = overtimeOfContract(
    contract({ standardDailyHours: 8, overtimeSurcharges, secondDayAfterHours: 16 }),
  )
  const rules = overtime && takeContractOvertime({ standardDailyHours: 10, mileageRate: 0.42 }, overtime)
  expect(rules).toMatchObject({
    standardDailyHours: 8,
    overtimeTiers: [
      { afterHours: 10, upToHours: 11, surchargePercent: 30 },
      { afterHours: 11, upToHours: 12, surchargePercent: 60 },
      { afterHours: 12, upToHours: null, surchargePercent: 120 },
    ],
    secondDayAfterHours: 16,
    mileageRate: 0.42,
  })
  expect(overtime && countsAlike(rules, overtime)).toBe(true)
  expect(overtime && countsAlike(readRateRules(null), overtime)).toBe(false)
})

it('finds nothing in a contract that says nothing of overtime', () => {
  expect(overtimeOfContract(contract({ dayRate: 400 }))).toBeNull()
})
