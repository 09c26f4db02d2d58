export {
  applyCalendarEventEdit,
  type DerivedEvent,
  periodToCalendarEvents,
  projectToCalendarEvents,
  timelineToCalendarEvents,
} from './calendarEvents'
export { bookedPeople, type DoubleBooking, findDoubleBookings } from './doubleBookings'
export {
  type CalendarEntry,
  calendarColorOf,
  compareEntries,
  entriesOfProject,
  entryOfEvent,
  entryOfGear,
  entryOfSubRental,
  type GearEntry,
  isOnDay,
  movedBy,
  type OwnEntry,
  type ScheduleEntry,
  timesOf,
} from './entries'
export { isScheduleType, type ScheduleType, scheduleTypes, typeColors, typeLabel } from './eventTypes'
export {
  type EntryKind,
  entryKinds,
  type FeedConfig,
  type FeedRecords,
  feedEntries,
  gearEntries,
  kindOf,
} from './feedEntries'
export { guessEvent, guessType } from './guessEvent'
export {
  buildIcsCalendar,
  exportGearBookingsIcs,
  type GearBooking,
  saveIcsToOpfs,
} from './ics/calendarIcsService'
export { entriesToIcs } from './ics/entriesToIcs'
export { loadIcsReader, loadSeries } from './ics/onDemand'
export {
  appointmentItemLabel,
  exportProviderAppointmentToIcs,
  type ProviderAppointmentEvent,
} from './ics/providerAppointmentEvents'
export { icsBlob } from './ics/writeIcs'
export { type Bar, type DayRow, layoutDays } from './layoutDays'
export { addPeriod, changePeriod, keyOf, movePeriod, periodsOf, removePeriod, shownPeriods } from './periods'
