import { whileSharing } from '@/core/collab'
import { getRecords, isDownloaded, subscribeToRecords } from '@/core/records'
import { timeEntries } from '@/data/records/timeEntries'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { SYNC_EVENTS, syncEngine } from '@/data/sync'
import { subscribeToDays } from '@/shared/hooks/ui/subscribeToDays'
import { toIsoDay } from '@/shared/utils/dates'
import { followLateHours } from './followLateHours'

const concerned: readonly string[] = ['timeEntries', 'timesheetProjects', 'ownedGear', 'gearSets', 'projects']
/** The pause after an edit, in milliseconds: long enough for somebody who types. */
const pause = 800

export default function startTimeTracking(): void {
  followDoubledDays()
  followUsedGear()
  followHandedInWeeks()
  followLateHours()
  void import('@/core/time-tracking/followClient').then(({ followClient }) => followClient())
}

/** Does the work once nobody has asked for it for a moment. */
function soon(work: () => void): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  return () => {
    clearTimeout(timer)
    timer = setTimeout(work, pause)
  }
}

/** Two devices without a network, or older versions, may each have noted the same day. */
function followDoubledDays(): void {
  const look = () => {
    const days = getRecords(timeEntries).filter(({ deleted, date }) => !deleted && date)
    const single = new Set(days.map(({ timesheetProjectId, date }) => `${timesheetProjectId}/${date}`))
    if (single.size < days.length) void import('./joinDays').then(({ joinDays }) => joinDays())
  }
  subscribeToRecords([timeEntries.key], soon(look))
  look()
}

/** Only people who share projects hand in weeks, or review them. */
function followHandedInWeeks(): void {
  whileSharing(async (uid) => {
    const remind = () =>
      void import('./hand-in/remindToHandIn').then(({ remindToHandIn }) => remindToHandIn(toIsoDay()))
    remind()
    const { followReviews } = await import('./hand-in/followReviews')
    const stops = [await followReviews(uid), subscribeToDays(remind)]
    return () => {
      for (const stop of stops) stop()
    }
  })
}

/** Keeps the gear that timesheets name on the gear lists of their projects. */
function followUsedGear(): void {
  const look = async () => {
    // Until all timesheets of this person are here, their gear would seem to be unused.
    if (!isDownloaded()) return
    if (!getRecords(timesheetProjects).some(({ linkedProjectId }) => linkedProjectId)) return
    const { mirrorUsedGear } = await import('./gear/mirrorUsedGear')
    await mirrorUsedGear()
  }
  const lookSoon = soon(() => void look())
  subscribeToRecords(concerned, lookSoon)
  syncEngine.subscribe(SYNC_EVENTS.INITIAL_LOADS_COMPLETE, lookSoon)
  lookSoon()
}
