import { getAppState } from '@/core/state'
import { whileSyncing } from '@/data/auth'
import { SYNC_STATUS, syncEngine, syncEngineState } from '@/data/sync'
import { hasFetchedAll } from '@/data/sync/listeners/initialLoads'
import { profileStore } from '@/data/user/profileStore'
import { eventBus } from '@/shared/services/eventBus'
import { reportWarn } from '@/shared/services/logger'

const pauseMs = 10_000

/** All that the copies of one's gear are made of. */
function readSources(): readonly unknown[] {
  const state = getAppState()
  const { ownedGear, gearSets, userRentalHouses, shareSettings, deviceLibrary, preferences } = state
  const tellsFreeDays =
    preferences.ownedGearShare?.freeDays || userRentalHouses.some(({ catalogFreeDays }) => catalogFreeDays)
  return [
    ownedGear,
    gearSets,
    userRentalHouses,
    shareSettings,
    deviceLibrary,
    preferences.ownedGearShare,
    profileStore.getState().profile,
    ...(tellsFreeDays ? [state.projects, state.rentalTransactions] : []),
  ]
}

/** With less than everything, a device would put back old gear, or take away the page of a house it can't read. */
const hasEverything = (uid: string) =>
  syncEngine.getStatus() === SYNC_STATUS.SYNCED &&
  hasFetchedAll(uid) &&
  syncEngineState.lockedCount + syncEngineState.unreadableCount === 0 &&
  profileStore.getState().profile?.uid === uid

/** Renews what others see of one's gear, shortly after the last change of it. */
export default function publishGear(): Promise<void> {
  return whileSyncing(async (uid) => {
    let sources: readonly unknown[] = []
    let timer: ReturnType<typeof setTimeout> | undefined
    const publish = async () => {
      try {
        if (!hasEverything(uid)) throw new Error('Sync goes on')
        const { publishCatalogues } = await import('@/core/rental-houses/publishCatalogues')
        await publishCatalogues(uid)
      } catch (error) {
        sources = [] // The next exchange with the server is the next try.
        if (syncEngineState.isOnline)
          reportWarn({ message: 'Shared gear is renewed later', error, source: 'publishGear' })
      }
    }
    // Only the tab that syncs says this, whenever it has all that the server has.
    const stop = eventBus.subscribe('SYNC.COMPLETED', () => {
      const now = readSources()
      if (now.every((source, index) => source === sources[index])) return
      sources = now
      clearTimeout(timer)
      timer = setTimeout(() => void publish(), pauseMs)
    })
    return () => {
      clearTimeout(timer)
      stop()
    }
  })
}
