// What a person has to do today: where to be, and when to leave for it.

export { callTimeToDate } from './callTimes'
export { type DepartureReminder, departurePrefix, planDepartureReminders } from './departureReminders'
export {
  type DrivingReminderSettings,
  drivingLeadMinutes,
  normalizeDrivingReminders,
} from './drivingReminders'
export { type AgendaStop, type AgendaType, buildNextAgenda, buildTodayAgenda } from './todayAgenda'
