import type { ContractDay, ContractFormData } from '@/data/records/contracts'

type Duration = ContractFormData['duration']

/** A day that a contract names, with what somebody does on it. */
export type AgreedDay = Omit<ContractDay, 'type'> & { type: ContractDay['type'] | 'travel' }

/** All days that a contract names. Journeys stand apart there: they are paid by their hours, and count in no total. */
export const agreedDaysOf = ({ daySchedule, travelDays = [] }: Duration): AgreedDay[] => [
  ...daySchedule,
  ...travelDays.map((day) => ({ ...day, type: 'travel' as const })),
]

const isWork = (day: AgreedDay): day is ContractDay => day.type !== 'travel'

export function withAgreedDays(duration: Duration, days: readonly AgreedDay[]): Duration {
  const travelDays = days.filter((day) => !isWork(day)).map(({ id, date, notes }) => ({ id, date, notes }))
  return {
    ...duration,
    daySchedule: days.filter(isWork),
    ...((duration.travelDays || travelDays.length > 0) && { travelDays }),
  }
}
