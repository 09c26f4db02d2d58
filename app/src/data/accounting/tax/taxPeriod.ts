/*
 * Turns a tax period into a short name and back, and into its first and last day as text.
 */
import { twoDigits } from '@common/wallTime'
/** A month, a quarter or a whole year. */
export interface TaxPeriod {
  year: number
  month?: number
  quarter?: number
}

/** "2026-03", "2026-Q1" or "2026": in addresses and names of files. */
export const periodName = ({ year, month, quarter }: TaxPeriod): string => {
  if (month) return `${year}-${twoDigits(month)}`
  if (quarter) return `${year}-Q${quarter}`
  return `${year}`
}

/**
 * Gives null for anything else, such as "2026-13" or "2026-Q5".
 */
export function readPeriod(name: string): TaxPeriod | null {
  const [, year, month, quarter] = /^(\d{4})(?:-(0[1-9]|1[0-2])|-Q([1-4]))?$/.exec(name) ?? []
  if (!year) return null
  return {
    year: Number(year),
    ...(month && { month: Number(month) }),
    ...(quarter && { quarter: Number(quarter) }),
  }
}

export function periodDays({ year, month, quarter }: TaxPeriod): { from: string; to: string } {
  const first = month ?? (quarter ? quarter * 3 - 2 : 1)
  const last = month ?? (quarter ? quarter * 3 : 12)
  // Day 0 is the last of the month before, and months count from 0 here: for February, 2 and 0
  // give the 28th in 2026.
  const lastDay = new Date(Date.UTC(year, last, 0)).getUTCDate()
  return { from: `${year}-${twoDigits(first)}-01`, to: `${year}-${twoDigits(last)}-${lastDay}` }
}
