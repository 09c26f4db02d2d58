import { wallTimeOf } from '@common/wallTime'
import { subscribeToChanges } from '@/core/records'
import { getAppState } from '@/core/state'
import { subscribeToClock } from '@/shared/hooks/ui/useNow'
import { reportError } from '@/shared/services/logger'
import { getSetting } from '@/shared/services/settings'
import { router } from '../routes/AppRoutes'

/** People type for a while: their last word counts. */
const restMs = 1000
/** What reminders are made from. The first shot of a day may call light and camera before the others. */
const planned: ReadonlySet<string> = new Set([
  'projects',
  'shots',
  'scenes',
  'rentalTransactions',
  'preferences',
])

function hasWork(): boolean {
  const { projects, preferences } = getAppState()
  const { enabled, departureEnabled } = preferences.drivingMode ?? {}
  const isWanted =
    enabled || departureEnabled || projects.some((project) => project.reminderSettings?.enabled)
  // What was switched off has to be taken back, here and from the server.
  return (
    isWanted || ['reminders', 'reminders.onServer'].some((key) => getSetting<unknown>(key, null) !== null)
  )
}

/** The plan is made for a day and for the clocks of one zone. */
const dateHere = () => `${wallTimeOf(new Date()).day} ${new Date().getTimezoneOffset()}`

const openPath = (path: string) => void router.navigate(path)

/** Keeps every reminder in step with what it reminds of, and rings what fell due. */
export default async function ringReminders(): Promise<void> {
  let plannedFor = ''
  let timer: ReturnType<typeof setTimeout> | undefined
  const look = async () => {
    if (!hasWork()) return
    const isPlanOld = plannedFor !== dateHere()
    plannedFor = dateHere()
    const { ringAllReminders } = await import('../ringAllReminders')
    await ringAllReminders(isPlanOld, openPath)
  }
  const start = () =>
    void look().catch((error: unknown) =>
      reportError({ message: 'The reminders could not be planned', error, source: 'ringReminders' }),
    )
  start()
  subscribeToClock(start)
  subscribeToChanges((changes) => {
    if (!changes.some(({ key }) => planned.has(key))) return
    plannedFor = ''
    clearTimeout(timer)
    timer = setTimeout(start, restMs)
  })
  // The worker that rings leads a click here; it may not lead away a page that it does not control.
  navigator.serviceWorker?.addEventListener('message', ({ data }) => {
    if (data?.type === 'OPEN_PATH' && /^\/(?![/\\])/.test(data.path)) openPath(data.path)
  })
}
