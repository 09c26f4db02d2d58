// What calendars show, derived from schedules, own events and gear.

export { isScheduleType, type ScheduleType, scheduleTypes } from '@common/calendar/eventTypes'
export {
  type EntryKind,
  entryKinds,
  type FeedConfig,
  type FeedRecords,
  kindOf,
} from '@common/calendar/feed'
export { isPickup } from '@common/calendar/pickups'
export { keyOf, periodsOf } from '@common/calendar/schedule'
export { generateGoogleCalendarUrl, generateOutlookCalendarUrl } from './calendarExportService'
export {
  bookedCrew,
  bookedPeople,
  type DoubleBooking,
  findDoubleBookings,
  findGearBookedTwice,
  takenGear,
} from './doubleBookings'
export {
  type CalendarEntry,
  calendarColorOf,
  compareEntries,
  entriesOfProject,
  entryOfEvent,
  entryOfSubRental,
  type GearEntry,
  gearEntries,
  isOnDay,
  movedBy,
  nextDayOf,
  type OwnEntry,
  pickupEntries,
  type ScheduleEntry,
  startTimeOf,
} from './entries'
export { typeColors, typeLabel } from './eventTypes'
export {
  countTakenUnits,
  countUnitsAway,
  findGearPlaces,
  type GearPlace,
  type GearUse,
  listDeviceUses,
  listGearBookings,
  listGearUses,
  whileOut,
} from './gearPlaces'
export { guessEvent, guessType } from './guessEvent'
export { buildIcsCalendar, exportGearBookingsIcs, type GearBooking } from './ics/calendarIcsService'
export { entriesToIcs, feedToIcs, identifiersInIcs } from './ics/entriesToIcs'
export { icsBlob } from './ics/icsBlob'
export { loadIcsReader, loadSeries } from './ics/onDemand'
export {
  exportProviderAppointmentToIcs,
  type ProviderAppointmentEvent,
} from './ics/providerAppointmentEvents'
export {
  findPeriods,
  importedPeriodId,
  importedPeriods,
  isInSchedule,
  type PeriodToPlan,
} from './importedPeriods'
export { type Bar, type DayRow, layoutDays } from './layoutDays'
export { addPeriod, applyCalendarEventEdit, changePeriod, removePeriod, shownPeriods } from './periods'
