export { callTimeToDate, getCallSheetCallTime } from './callTimes'
export { type DepartureReminder, departurePrefix, planDepartureReminders } from './departureReminders'
export { type AgendaStop, type AgendaType, buildTodayAgenda } from './todayAgenda'
