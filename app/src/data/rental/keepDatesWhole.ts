import { joinPeriod } from '@/data/projects/schedule/keepPeriodsWhole'
import type { RentalTransaction } from '@/data/records/rentalTransactions'

const periodOf = ({ start_date: start = '', end_date: end = '' }: RentalTransaction) => ({ start, end })

/** Both sides with the same days, where one has moved the rental and the other has extended it. */
export function keepDatesWhole(
  mine: RentalTransaction,
  theirs: RentalTransaction,
  common: RentalTransaction | undefined,
): [mine: RentalTransaction, theirs: RentalTransaction] {
  const days = common && joinPeriod(periodOf(common), periodOf(mine), periodOf(theirs))
  if (!days) return [mine, theirs]
  const dates = { start_date: days.start, end_date: days.end }
  return [
    { ...mine, ...dates },
    { ...theirs, ...dates },
  ]
}
