import { usePersistedState } from '@/shared/hooks/storage/usePersistedState'
import { nowIso } from '@/shared/utils/plain'

interface Dismissal {
  dismissedAt: string
  [detail: string]: unknown
}

const none: Readonly<Record<string, Dismissal>> = {}

/** Warnings that somebody has seen and does not want to see again on this device. */
export function useConflictDismissals() {
  const [dismissedMap, setDismissed] = usePersistedState('calendarDismissedConflicts', none)
  const without = (keys: readonly string[]) =>
    setDismissed((current) =>
      Object.fromEntries(Object.entries(current).filter(([key]) => !keys.includes(key))),
    )
  return {
    dismissedMap,
    dismissedCount: Object.keys(dismissedMap).length,
    isDismissed: (key: string) => Object.hasOwn(dismissedMap, key),
    dismissConflict: (key: string, extra: object = {}) =>
      setDismissed((current) => ({ ...current, [key]: { dismissedAt: nowIso(), ...extra } })),
    undismissConflict: (key: string) => without([key]),
    clearAll: () => setDismissed(none),
    /** Forgets double bookings that no longer exist. */
    cleanupStaleConflicts: (currentKeys: readonly string[] | null | undefined) => {
      if (!currentKeys?.length) return
      const stale = Object.keys(dismissedMap).filter(
        (key) => key.includes('::') && !currentKeys.includes(key),
      )
      if (stale.length) without(stale)
    },
  }
}
