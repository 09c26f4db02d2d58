import { fetchHandedIn, refreshCrewCosts } from '@/core/expenses'
import { subscribeToChanges } from '@/core/records'
import { getCurrentUid } from '@/data/auth'
import { loadBackendClient } from '@/data/backendClient'
import { type Expense, expenses, isHandedIn } from '@/data/records/expenses'
import { SYNC_EVENTS, syncEngine } from '@/data/sync'
import { eventBus } from '@/shared/services/eventBus'
import { reportInfo } from '@/shared/services/logger'
import { generateId } from '@/shared/utils/generateId'
import { tellOfCosts } from './tellOfCosts'

/** Keeps costs that were handed in as far as the other side has taken them, also those of which this device missed news. */
export async function followHandedIn(uid: string): Promise<() => void> {
  const client = await loadBackendClient()
  if (!client) return () => {}
  const report = (error: unknown) =>
    reportInfo({ message: 'Handed-in costs wait for the next news', error, source: 'followHandedIn' })
  let isDue = false
  /** Own costs wait for sync, which begins late after a start: once their status stands here, older ones would stay. */
  const fetchDue = () => {
    if (!isDue) return
    isDue = false
    fetchHandedIn(uid).catch((error: unknown) => {
      isDue = true // once sync has got through
      report(error)
    })
  }
  const look = () => {
    refreshCrewCosts()
    tellOfCosts(uid).catch(report)
    isDue = true
    syncEngine.flushNow().catch(fetchDue)
  }
  // Only the tab that syncs says this; the others get from it what it has taken over.
  const stopSyncing = eventBus.subscribe('SYNC.COMPLETED', fetchDue)
  // What somebody deletes is taken back, so that nobody pays it.
  const stopHearing = subscribeToChanges((changes) => {
    const isDropped = ({ key, after }: (typeof changes)[number]) =>
      key === expenses.key && (after as Expense | undefined)?.deleted && isHandedIn(after as Expense)
    if (changes.some(isDropped)) look()
  })
  // Expenses that were not on this device before.
  const stopWaiting = syncEngine.subscribe(SYNC_EVENTS.INITIAL_LOADS_COMPLETE, look)
  // A channel that opens before the socket knows the session hears nothing.
  await client.realtime.setAuth()
  const channel = client
    .channel(`submitted-expenses:${uid}:${generateId()}`)
    .on('postgres_changes', { event: '*', schema: 'public', table: 'submitted_expenses' }, look)
    .subscribe((status) => {
      if (status === 'SUBSCRIBED' && getCurrentUid() === uid) look()
    })
  return () => {
    stopSyncing()
    stopHearing()
    stopWaiting()
    void client.removeChannel(channel)
  }
}
