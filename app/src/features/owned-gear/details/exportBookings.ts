/*
 * Gathers the bookings of one item from projects and rentals and hands them over as a calendar
 * file. It ends in one of three ways: a notice that nothing is booked, a file, or a logged error
 * with a message to the user.
 */
import { getRecords } from '@/core/records'
import { exportGearBookingsIcs, listGearBookings } from '@/data/calendar'
import { projects } from '@/data/records/projects'
import { rentalTransactions } from '@/data/records/rentalTransactions'
import { translate } from '@/i18n'
import { reportError } from '@/shared/services/logger'
import { showToast } from '@/shared/services/showToast'

/** Offers the days on which an item is away as a file for any calendar. */
export async function exportBookings(id: string, label: string): Promise<void> {
  const bookings = listGearBookings({ id, label }, getRecords(projects), getRecords(rentalTransactions))
  if (!bookings.length) {
    // Returns before any file is made, so an item without bookings doesn't yield an empty
    // calendar.
    return void showToast({
      message: translate('ownedGear.bookings.none', '{name} is booked nowhere', { name: label }),
    })
  }
  try {
    // The await keeps a rejected promise inside the try; a bare return of it would skip the catch.
    await exportGearBookingsIcs(id, bookings)
  } catch (error) {
    reportError({ message: 'The bookings of an item were not saved', error, source: 'exportBookings' })
    showToast({
      type: 'error',
      code: 'FILE_NOT_SAVED',
      message: translate('ownedGear.bookings.failed', 'The calendar file was not saved. Try again.'),
    })
  }
}
