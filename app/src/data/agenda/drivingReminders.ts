import { isRecord } from '@/shared/utils/plain'

export const drivingLeadMinutes = [30, 60, 120, 1440] as const

/** What driving mode announces ahead: pickups and returns of gear, and when to leave for the call. */
export interface DrivingReminderSettings {
  enabled: boolean
  leadMinutes: number
  departureEnabled: boolean
  departureLeadMinutes: number
}

const lead = (value: unknown): number =>
  drivingLeadMinutes.find((minutes) => minutes === value) ?? drivingLeadMinutes[1]

export function normalizeDrivingReminders(input: unknown): DrivingReminderSettings {
  const { enabled, leadMinutes, departureEnabled, departureLeadMinutes } = isRecord(input) ? input : {}
  return {
    enabled: enabled === true,
    leadMinutes: lead(leadMinutes),
    departureEnabled: departureEnabled === true,
    departureLeadMinutes: lead(departureLeadMinutes),
  }
}
