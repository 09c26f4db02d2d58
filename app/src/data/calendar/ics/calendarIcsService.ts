/*
 * Turns bookings of owned gear into calendar text and offers it as a file. exportGearBookingsIcs
 * picks the bookings of one item, buildIcsCalendar maps each to an event for writeIcs, and the
 * text passes through icsBlob to saveFile.
 */
import { type IcsOptions, writeIcs } from '@common/calendar/writeIcs'
import { toIsoDay } from '@/shared/utils/dates'
import { type SaveResult, saveFile } from '@/shared/utils/io/saveFile'
import { icsBlob } from './icsBlob'

/** Some units of one owned item, booked for some days. */
export interface GearBooking {
  /**
   * Becomes the uid of the event, so two bookings in one file need different ids.
   */
  id: string
  ownedGearId: string
  /** Days "YYYY-MM-DD", the last one included, or times. */
  startDate: string
  endDate: string
  gearLabel?: string
  projectName: string
  client?: string
  quantity: number
  providerLabel?: string
}

export interface IcsFileOptions extends IcsOptions {
  /**
   * Used as it stands, extension included; an empty text counts as none.
   */
  filename?: string
}

export const buildIcsCalendar = (bookings: readonly GearBooking[], options: IcsOptions = {}): string =>
  writeIcs(
    bookings.map(({ id, startDate, endDate, gearLabel, projectName, client, quantity, providerLabel }) => ({
      uid: id,
      start: startDate,
      end: endDate,
      title: gearLabel || 'Gear Rental',
      description: [
        `Project: ${projectName}`,
        client && `Client: ${client}`,
        `Quantity: ${quantity}`,
        providerLabel && `Provider: ${providerLabel}`,
      ]
        .filter(Boolean)
        .join('\n'),
    })),
    options,
  )

/** "ARRI Alexa" becomes "arri_alexa". */
export const fileSlug = (text: string): string => text.replace(/[^A-Za-z0-9]/g, '_').toLowerCase()

/** Offers the bookings of one owned item as a file. */
export async function exportGearBookingsIcs(
  ownedGearId: string,
  bookings: readonly GearBooking[],
  options: IcsFileOptions = {},
): Promise<SaveResult> {
  const own = bookings.filter((booking) => booking.ownedGearId === ownedGearId)
  // Thrown before anything is saved; callers get it as a rejected promise.
  if (!own.length) throw new Error('No bookings found for this gear item')
  const today = toIsoDay()
  // The first booking names the file for all: "ARRI Alexa" gives "gear_arri_alexa_", then today's
  // date.
  const filename = options.filename || `gear_${fileSlug(own[0]?.gearLabel || 'gear')}_${today}.ics`
  return saveFile(icsBlob(buildIcsCalendar(own, options)), filename)
}
