import { subscribeToChanges } from '@/core/records'
import { getAppState } from '@/core/state'
import { whileSyncing } from '@/data/auth'

/** Whoever syncs has a copy of their own events on the server. For all others nothing of it is loaded. */
export default function mirrorCalendar(): Promise<void> {
  return whileSyncing(async () => {
    const { mirrorEvents } = await import('@/data/calendar/services/mirrorEvents')
    return mirrorEvents(getAppState().calendarEvents, (listener) =>
      subscribeToChanges((changes, { received }) => {
        if (!received) listener(changes)
      }),
    )
  })
}
