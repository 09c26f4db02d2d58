import type { AppState } from '@/types'
import { entityRegistry } from './sync'

/** A state with every known collection, as a new user has it. */
export function createEmptyState(): AppState {
  const state: Record<string, unknown> = { preferences: {}, history: { items: [] } }
  for (const { stateKey, shape } of entityRegistry) {
    if (stateKey)
      state[stateKey] =
        shape === 'list' ? [] : shape === 'main' ? { items: [], favoriteIds: [], stockOverrides: [] } : {}
  }
  return state as AppState
}
