import { nativeReminderBridge } from '@/data/native'
import { isNativePlatform } from '@/shared/services/native'
import { notificationAddHandler } from '@/shared/services/notificationAddHandler'
import { nowIso } from '@/shared/utils/plain'
import { isMutedOnDevices } from '../applyRemoteNotificationPrefs'
import { wordingAt } from './projectReminders'
import type { Reminder, StoredReminder } from './reminder'
import {
  isSameReminder,
  readReminders,
  rememberHeard,
  reminderId,
  wasHeard,
  writeReminders,
} from './reminderList'
import { dropCopy, hasWorkerRung, leaveCopy, removeCopy } from './reminderWorker'
import { mayNotify, type ShowOptions, showReminder } from './showReminder'

/** Browsers ring at once for a later time. What lies beyond is found by `fireDueReminders`. */
const longestTimerMs = 2 ** 31 - 1
/** A system that refuses for so long will do so for ever. */
const refusedMs = 10 * 60_000
/** The worker rings under it too. */
const lockName = 'reminders'

type Timer = ReturnType<typeof setTimeout>
const timers = new Map<string, Timer>()

const toStored = ({ date, until, ...reminder }: Reminder): StoredReminder => ({
  ...reminder,
  date: date.toISOString(),
  ...(until && { until: until.toISOString() }),
  scheduledAt: nowIso(),
})

function arm(stored: StoredReminder, options?: ShowOptions, onClick?: () => void): Timer | null {
  const id = reminderId(stored)
  clearTimeout(timers.get(id))
  timers.delete(id)
  const delay = Date.parse(stored.date) - Date.now()
  if (delay > longestTimerMs) return null
  const timer = setTimeout(() => void fireDueReminders(undefined, options, onClick), delay)
  timers.set(id, timer)
  return timer
}

/** Phones ring by themselves, in place of the worker. */
async function changePhone(stored: StoredReminder, isWanted: boolean): Promise<boolean> {
  await nativeReminderBridge[isWanted ? 'schedule' : 'cancel'](stored, new Date(stored.date))
  return true
}

/** Whether a reminder had a copy. Of those on phones older versions noted nothing. */
const hadCopyOf = ({ hasCopy = isNativePlatform() }: StoredReminder) => hasCopy

/** Keeps a copy that rings also while no page is open; none stays where that is no longer wanted. */
async function keepCopy(stored: StoredReminder, hadCopy = hadCopyOf(stored)): Promise<void> {
  const isOnPhone = isNativePlatform()
  const isWanted =
    (isOnPhone || (!stored.isForPagesOnly && mayNotify())) && !isMutedOnDevices(stored.type ?? 'system')
  if (isWanted ? stored.hasCopy : !hadCopy) return
  const isDone = await (isOnPhone
    ? changePhone(stored, isWanted)
    : isWanted
      ? leaveCopy(stored)
      : removeCopy(stored))
  const isIt = (other: StoredReminder) => isSameReminder(other, stored) && other.date === stored.date
  if (isDone)
    writeReminders(readReminders().map((other) => (isIt(other) ? { ...other, hasCopy: isWanted } : other)))
}

/**
 * Keeps a reminder until it rings, in place of an older one with its tag. Answers the timer of this page, −1 where the
 * phone rings by itself, and null without one: the time has passed, or is too far away for a timer.
 */
export function scheduleReminder(
  reminder: Reminder,
  onClick?: () => void,
  options?: ShowOptions,
): Timer | -1 | null {
  if (!(reminder.date.getTime() > Date.now())) return null
  const stored = toStored(reminder)
  const known = readReminders()
  writeReminders([...known.filter((other) => !isSameReminder(other, stored)), stored])
  const hadCopy = known.some((other) => hadCopyOf(other) && isSameReminder(other, stored))
  void keepCopy(stored, hadCopy)
  return isNativePlatform() ? -1 : arm(stored, options, onClick)
}

function cancelReminder(reminder: StoredReminder): void {
  writeReminders(readReminders().filter((other) => !isSameReminder(other, reminder)))
  clearTimeout(timers.get(reminderId(reminder)))
  if (isNativePlatform()) void nativeReminderBridge.cancel(reminder, new Date(reminder.date))
  // A copy may just be on its way to the worker.
  else if (reminder.hasCopy || mayNotify()) void removeCopy(reminder)
}

const factsOf = ({ scheduledAt, hasCopy, ...facts }: StoredReminder) => JSON.stringify(facts)

/**
 * Makes the reminders whose tags begin with `prefix` those of a plan. What moved or went no longer rings at its old
 * time; what fell due meanwhile and is still planned waits for `fireDueReminders`.
 */
export function planReminders(prefix: string, plan: readonly Reminder[], options?: ShowOptions): void {
  const planned = new Map(plan.map((reminder) => [reminder.tag, toStored(reminder)]))
  const kept = new Map<string | undefined, StoredReminder>()
  for (const stored of readReminders()) {
    if (!stored.tag?.startsWith(prefix)) continue
    if (planned.get(stored.tag)?.date === stored.date) kept.set(stored.tag, stored)
    else cancelReminder(stored)
  }
  for (const reminder of plan) {
    const stored = kept.get(reminder.tag)
    const fresh = toStored(reminder)
    const isAhead = reminder.date.getTime() > Date.now()
    if (!isAhead) {
      if (reminder.isUrgent && !stored && !wasHeard(fresh)) writeReminders([...readReminders(), fresh])
    } else if (!stored || factsOf(stored) !== factsOf(fresh)) scheduleReminder(reminder, undefined, options)
    else {
      if (!isNativePlatform()) arm(stored, options)
      void keepCopy(stored)
    }
  }
}

/** Only one window at a time rings what is due, or two would ring the same. */
const alone = async <T>(work: () => Promise<T>): Promise<T> =>
  navigator.locks ? await navigator.locks.request(lockName, work) : work()

function forget(rung: StoredReminder): void {
  writeReminders(
    readReminders().filter((other) => !(isSameReminder(other, rung) && other.date === rung.date)),
  )
  rememberHeard([rung])
}

/**
 * Rings what is due, also what fell due while no page was open, and answers it. Each stays in the list until it was
 * shown: a page may close at any moment, and the next one rings it then.
 */
export function fireDueReminders(
  callback?: (reminder: StoredReminder) => void,
  options?: ShowOptions,
  onClick?: () => void,
): Promise<StoredReminder[]> {
  return alone(async () => {
    const now = Date.now()
    const due = readReminders().filter(({ date }) => !(Date.parse(date) > now))
    for (const reminder of due) {
      const told = wordingAt(reminder, now, due)
      if (told) {
        callback?.(told)
        await listInCentre(told)
        const isHeard = isNativePlatform() || (await hasWorkerRung(reminder))
        // What the system refused stays due: the worker's copy rings, or the page tries again within a minute.
        if (
          !isHeard &&
          !(await showReminder(told, options, onClick)) &&
          now - Date.parse(told.date) < refusedMs
        )
          continue
      }
      // The copy goes first: should the page close before the next line, the reminder counts as rung a minute later.
      await dropCopy(reminder)
      forget(reminder)
    }
    return due
  })
}

/** Lists a reminder in the centre, where also those find it who allow no system notifications. */
const listInCentre = (reminder: StoredReminder) => {
  const { title, body: message, projectId, type = 'system', route, mapsUrl } = reminder
  return notificationAddHandler({
    id: `reminder:${reminderId(reminder)}:${reminder.date}`,
    type,
    title,
    message,
    ...(projectId && { projectId }),
    metadata: { ...(route && { route }), ...(mapsUrl && { mapsUrl }) },
  })
}
