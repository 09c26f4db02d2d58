import { isRecord } from '@/shared/utils/plain'
import { projectSection } from '../../recordSection'

export const reminderEvents = ['prep', 'shooting', 'return'] as const
export type ReminderEvent = (typeof reminderEvents)[number]

/** When a project reminds of its days. */
export interface ReminderSettings {
  enabled: boolean
  /** Lead times in days. */
  daysBefore: number[]
  eventTypes: ReminderEvent[]
  sound: boolean
  /** Reminders also come while no page of the application is open. */
  browserPush: boolean
}

declare module '@/types/project' {
  interface ProjectSections {
    reminderSettings?: ReminderSettings
  }
}

const mostLeadTimes = 10

/** Keeps each field that is valid, and fills the others with defaults. */
export function normalizeReminderSettings(input: unknown): ReminderSettings {
  const { enabled, daysBefore, eventTypes, sound, browserPush } = isRecord(input) ? input : {}
  const flag = (value: unknown, fallback: boolean) => (typeof value === 'boolean' ? value : fallback)
  return {
    enabled: flag(enabled, false),
    daysBefore: Array.isArray(daysBefore)
      ? daysBefore.filter((days) => typeof days === 'number' && days > 0).slice(0, mostLeadTimes)
      : [1, 7],
    eventTypes: Array.isArray(eventTypes)
      ? reminderEvents.filter((event) => eventTypes.includes(event))
      : ['shooting'],
    sound: flag(sound, true),
    browserPush: flag(browserPush, true),
  }
}

export const reminderSettings = projectSection('reminderSettings', { read: normalizeReminderSettings })
