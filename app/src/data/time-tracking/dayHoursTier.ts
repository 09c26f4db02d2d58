import { roundMoney } from '@common/money'

export interface DayHoursTier {
  totalHours: number
  thresholdHours: number
  tier: 'normal' | 'overtime' | 'excessive'
}

/** The hours that were logged on one day, over all engagements, and how long that is against a standard day. */
export function getDayHoursTier(entries: readonly object[], thresholdHours = 10): DayHoursTier {
  const hours = entries.reduce<number>(
    (sum, entry) => sum + ('netHours' in entry && typeof entry.netHours === 'number' ? entry.netHours : 0),
    0,
  )
  const totalHours = roundMoney(hours)
  const above = totalHours - thresholdHours
  return { totalHours, thresholdHours, tier: above <= 0 ? 'normal' : above <= 2 ? 'overtime' : 'excessive' }
}
