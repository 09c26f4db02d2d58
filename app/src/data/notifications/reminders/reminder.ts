import type { ReminderEvent } from '@/data/records/project-sections/reminderSettings'

export interface Reminder {
  title: string
  body: string
  /** When the reminder rings. */
  date: Date
  /** A newer reminder takes the place of one with the same tag. */
  tag?: string
  projectId?: string
  /** The place of its period among those that remind. */
  periodIndex?: number
  /** A path of the application that a click opens, in place of the project. */
  route?: string
  mapsUrl?: string
  /** What the notification centre files it under. */
  type?: string
  /** From this time on the reminder has nothing to say any more. */
  until?: Date
  /** Planned after its time it rings at once, as long as it has something to say. */
  isUrgent?: boolean
  /** Counts the days anew when it rings late. */
  startsOn?: { day: string; event: ReminderEvent; projectName: string }
  isSilent?: boolean
  /** Rings only while a page is open. */
  isForPagesOnly?: boolean
}

/** A reminder as the device keeps it. */
export type StoredReminder = Omit<Reminder, 'date' | 'until'> & {
  /** ISO 8601, like the others. */
  date: string
  until?: string
  scheduledAt: string
  /** The worker, or the phone itself, has a copy that rings while no page is open. */
  hasCopy?: boolean
}
