import type { Project } from '@/types'
import { withoutDueDates } from './checklistSnapshot'
import { withNothingOrdered } from './gear-list/notYetOrdered'

interface Dated {
  startDate?: string
  endDate?: string
  specificDates?: string[]
}

const withoutDays = <Entry extends Dated>({ startDate, endDate, specificDates, ...entry }: Entry) => entry

/**
 * The copy of a project plans another job: what was spent and filmed, when gear was rented and handed over, who has agreed to
 * what, and who and what came, travelled or was due on which days stays with the first one. Whoever and whatever came for
 * single days is there on none until somebody chooses them.
 */
export function withoutPast({
  billingActuals: _spent,
  rental_start_date: _start,
  rental_end_date: _end,
  providerPickupAppointments: _appointments,
  returnLists: _returns,
  houseOrders: _orders,
  pickupLists: _picked,
  crewSchedule: _days,
  travelDays: _journeys,
  shootDayBriefs: _briefs,
  cameraLogs: _takes,
  transportation,
  checklists,
  crew,
  temporaryCrew,
  categories,
  temporaryGear,
  settings,
  ...plan
}: Partial<Project>): Partial<Project> {
  const guests = temporaryCrew?.map(({ unavailablePeriods, ...member }) => ({
    ...withoutDays(member),
    dateMode: 'specific' as const,
    specificDates: [],
  }))
  const cameras = settings?.temporaryCameraPackages?.map(withoutDays)
  return {
    ...plan,
    ...(transportation && { transportation: transportation.map(({ date, ...leg }) => leg) }),
    ...(checklists && { checklists: withoutDueDates(checklists) }),
    ...(crew && { crew: crew.map(({ unavailablePeriods, ...member }) => member) }),
    ...(guests && { temporaryCrew: guests }),
    ...(categories && { categories: withNothingOrdered(categories) }),
    ...(temporaryGear && { temporaryGear: withNothingOrdered(temporaryGear.map(withoutDays)) }),
    ...(settings && { settings: { ...settings, ...(cameras && { temporaryCameraPackages: cameras }) } }),
  }
}
