import type { FeedRecords } from '../../../common/calendar/feed'
import type { Period } from '../../../common/calendar/schedule'

type Stored = Record<string, unknown>

const rows = (value: unknown): Stored[] =>
  Array.isArray(value) ? value.filter((row) => row && typeof row === 'object') : []

/** Texts stay, with all that is no text; what should be one and is not goes. */
function withTexts(row: Stored, ...fields: string[]): Stored {
  const others = Object.entries(row).filter(
    ([field, value]) => !fields.includes(field) || typeof value === 'string',
  )
  return Object.fromEntries(others)
}

const periods = (value: unknown): Period[] =>
  rows(value).map((row) => ({ start: '', end: '', ...withTexts(row, 'id', 'start', 'end') }))

const appointments = (value: unknown): Record<string, Stored> =>
  value && typeof value === 'object'
    ? Object.fromEntries(
        Object.entries(value).flatMap(([supplier, appointment]) =>
          rows([appointment]).map((row) => [
            supplier,
            withTexts(row, 'name', 'pickupAt', 'returnAt', 'locationOverride'),
          ]),
        ),
      )
    : {}

const days = ['start_date', 'end_date', 'startDate', 'endDate']

/** The synced records of a feed's owner, of any age: one that is out of shape must not hide the whole calendar. */
export function readFeedRecords(stored: Readonly<Record<string, unknown>>): FeedRecords {
  const records = {
    projects: rows(stored.projects).map((project) => {
      const schedule = (project.shootSchedule ?? {}) as Stored
      return {
        name: '',
        ...withTexts(project, 'name', 'calendarRegion'),
        travelDays: periods(project.travelDays),
        providerPickupAppointments: appointments(project.providerPickupAppointments),
        shootSchedule: {
          prepPeriods: periods(schedule.prepPeriods),
          shootingPeriods: periods(schedule.shootingPeriods),
          returnDays: periods(schedule.returnDays),
        },
      }
    }),
    calendarEvents: rows(stored.calendarEvents).map((event) => ({
      title: '',
      start: '',
      end: '',
      ...withTexts(event, 'title', 'start', 'end', 'notes', 'location', 'externalId', 'recurrenceRule'),
    })),
    ownedGear: rows(stored.ownedGear).map((item) => withTexts(item, 'label', 'name', 'brand', 'model')),
    timelineEvents: rows(stored.timelineEvents).map((event) => withTexts(event, ...days)),
    rentalTransactions: rows(stored.rentalTransactions).map((rental) => ({
      ...withTexts(rental, 'name', 'renter_name', ...days),
      items: rows(rental.items),
    })),
  }
  return records as unknown as FeedRecords
}
