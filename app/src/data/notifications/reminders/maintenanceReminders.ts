import { dayNumber, instantAt } from '@common/wallTime'
import type { DueMaintenance } from '@/data/owned-gear/dueDates'
import { isMutedOnDevices } from '../applyRemoteNotificationPrefs'
import { keysOfCopies, tell } from './reminderWorker'
import { mayNotify } from './showReminder'

const nineOClock = 9 * 60
const prefix = '/maintenance-'
/** What the worker has heard of since the start. */
let latest = ''

/** Leaves the next maintenance of each item to the worker, and takes back what was done or moved. */
export async function planMaintenanceReminders(due: readonly DueMaintenance[]): Promise<void> {
  const isWanted = mayNotify() && !isMutedOnDevices('maintenance')
  const ahead = isWanted ? due.filter(({ daysUntil }) => daysUntil > 0) : []
  // The nearest comes first, and so last into the map.
  const next = new Map(ahead.toReversed().map((entry) => [entry.gearId, entry]))
  const plan = JSON.stringify([...next.values()])
  if (plan === latest) return
  latest = plan
  for (const key of await keysOfCopies(prefix)) {
    const gearId = decodeURIComponent(key.slice(prefix.length))
    if (!next.has(gearId)) await tell('CANCEL_MAINTENANCE_REMINDER', { gearId })
  }
  for (const { daysUntil, ...entry } of next.values()) {
    // A day alone would ring at midnight in Greenwich.
    const moment = Number.isNaN(dayNumber(entry.dueDate)) ? null : instantAt(entry.dueDate, nineOClock)
    const dueDate = moment?.toISOString() ?? entry.dueDate
    await tell('SCHEDULE_MAINTENANCE_REMINDER', { ...entry, dueDate })
  }
}
