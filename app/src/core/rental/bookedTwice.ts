import { dayNumber } from '@common/wallTime'
import { getRecords } from '@/core/records'
import { ownedGear } from '@/data/records/ownedGear'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { findBookedTwice, rentalsAhead } from '@/data/rental'
import { toIsoDay } from '@/shared/utils/dates'

/** Own gear that is promised twice from today on. */
export function readBookedTwice() {
  const today = toIsoDay()
  const rentals = rentalsAhead(getRecords(rentalTransactions), today)
  return findBookedTwice(getRecords(projects), getRecords(ownedGear), rentals, dayNumber(today))
}
