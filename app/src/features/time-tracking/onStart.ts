import { getRecords, subscribeToChanges } from '@/core/records'
import { timesheetProjects } from '@/data/records/timesheetProjects'
import { SYNC_EVENTS, syncEngine, syncEngineState } from '@/data/sync'

const concerned: readonly string[] = ['timeEntries', 'timesheetProjects', 'ownedGear', 'gearSets', 'projects']
/** Long enough for somebody who types. */
const pause = 800

/** Keeps the gear that timesheets name on the gear lists of their projects. */
export default function followUsedGear(): void {
  let timer: ReturnType<typeof setTimeout> | undefined
  const look = async () => {
    // Until all timesheets of this person are here, their gear would seem to be unused.
    if (syncEngineState.pendingInitialLoads.size > 0) return
    if (!getRecords(timesheetProjects).some(({ linkedProjectId }) => linkedProjectId)) return
    const { mirrorUsedGear } = await import('./gear/mirrorUsedGear')
    mirrorUsedGear()
  }
  const lookSoon = () => {
    clearTimeout(timer)
    timer = setTimeout(() => void look(), pause)
  }
  subscribeToChanges((changes) => {
    if (changes.some(({ key }) => concerned.includes(key))) lookSoon()
  })
  syncEngine.subscribe(SYNC_EVENTS.INITIAL_LOADS_COMPLETE, lookSoon)
  lookSoon()
}
