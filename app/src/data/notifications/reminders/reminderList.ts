import { dayMs } from '@common/wallTime'
import { getSetting, setSetting } from '@/shared/services/settings'
import type { StoredReminder } from './reminder'

const settingKey = 'reminders'

/** The reminders in the order in which they were scheduled. */
export function readReminders(): StoredReminder[] {
  const stored = getSetting<unknown>(settingKey, [])
  return Array.isArray(stored) ? stored : []
}

export const writeReminders = (reminders: readonly StoredReminder[]): boolean =>
  setSetting(settingKey, reminders.length ? reminders : null)

const heardKey = 'reminders-heard'
const heardForMs = 40 * dayMs

const readHeard = () => getSetting<Record<string, string>>(heardKey, {})

/** The moment that a reminder announces: another lead time does not make it news again. */
const momentOf = ({ until, date }: StoredReminder) => until ?? date

/** Planning again must not ring again. */
export const wasHeard = (reminder: StoredReminder): boolean =>
  readHeard()[reminderId(reminder)] === momentOf(reminder)

export function rememberHeard(reminders: readonly StoredReminder[]): void {
  const oldest = new Date(Date.now() - heardForMs).toISOString()
  const known = Object.entries(readHeard()).filter(([, date]) => date > oldest)
  setSetting(heardKey, {
    ...Object.fromEntries(known),
    ...Object.fromEntries(reminders.map((reminder) => [reminderId(reminder), momentOf(reminder)])),
  })
}

export const isSameReminder = (
  a: Pick<StoredReminder, 'tag' | 'date' | 'projectId'>,
  b: Pick<StoredReminder, 'tag' | 'date' | 'projectId'>,
): boolean => (a.tag || b.tag ? a.tag === b.tag : a.date === b.date && a.projectId === b.projectId)

/** What the list and the worker's copy know it by. */
export const reminderId = ({ tag, projectId, date }: Pick<StoredReminder, 'tag' | 'projectId' | 'date'>) =>
  tag || `${projectId ?? 'general'} ${date}`
