import { periodDays, type TaxPeriod } from './taxPeriod'

/** When a VAT return is due: the 10th after its period, a month later for those who may, and never a weekend. */
export function filingDayOf(period: TaxPeriod, { isExtended = false } = {}): string {
  const [year = 0, month = 0] = periodDays(period).to.split('-').map(Number)
  const day = new Date(Date.UTC(year, month + (isExtended ? 1 : 0), 10))
  while (day.getUTCDay() % 6 === 0) day.setUTCDate(day.getUTCDate() + 1)
  return day.toISOString().slice(0, 10)
}
