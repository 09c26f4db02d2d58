import { getOwnerUid, subscribeToOwner } from '@/data/auth'
import { SYNC_EVENTS, SYNC_STATUS, syncEngine } from '@/data/sync'

const pauseMs = 60_000

/**
 * Begins work that needs the server and the account of whoever owns the records: now, with each network, and when a
 * server that was away is back, of which the browser says nothing. The work has to be quick where nothing waits.
 */
export function wheneverOnline(work: () => void): void {
  const begin = () => {
    if (getOwnerUid() && navigator.onLine) work()
  }
  let wasAway = false
  syncEngine.subscribe(SYNC_EVENTS.STATUS_CHANGED, ({ detail }) => {
    if (detail === SYNC_STATUS.OFFLINE || detail === SYNC_STATUS.ERROR) wasAway = true
    if (detail !== SYNC_STATUS.SYNCED || !wasAway) return
    wasAway = false
    begin()
  })
  syncEngine.subscribe(SYNC_EVENTS.INITIAL_LOADS_COMPLETE, begin)
  subscribeToOwner(begin)
  window.addEventListener('online', begin)
  setInterval(begin, pauseMs) // for those whose records stay on this device
  begin()
}
